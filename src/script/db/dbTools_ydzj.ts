import { createTable, openDB } from './dbTools'

const statement = `CREATE TABLE IF NOT EXISTS Table_App_ydzj (
  userId varchar(255) NOT NULL,
  jiezhenID varchar(255) NOT NULL,
  mess text,
  dateTime varchar(255) NOT NULL,
  remarks varchar(255)
)`

/** The clinic visits kept on this phone, in the database `AppDB`. */
export const ydzj_createTable = () => openDB('AppDB', () => createTable('AppDB', statement, []))
