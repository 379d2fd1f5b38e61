import { sampleSignKey } from '../config/sample'
import { Clock } from './clock'
import { Faults } from './faults'
import { PhoneConnections } from './live'
import { PushService } from './pushes'
import { Tokens } from './tokens'
import { World } from './world'

export interface StoredFile {
  type: string
  bytes: Uint8Array<ArrayBuffer>
}

export interface ActionCall {
  action: string
  params: Record<string, any>
}

/** A copy of the local hospital with its own state, such as one for each test file. `world` has its institutions. */
export class Hospital {
  readonly clock = new Clock()
  readonly world = new World(this.clock)
  readonly faults = new Faults()
  readonly calls: ActionCall[] = []
  /** Answers mix numbers, texts and nulls, as a real service may. */
  mixesTypes = false
  /** Uploaded and generated files by their path, which begins with `files/`. */
  readonly files = new Map<string, StoredFile>()
  /** The last SMS code sent to each number. */
  readonly smsCodes = new Map<string, string>()
  readonly tokens: Tokens
  readonly pushes: PushService
  readonly connections: PhoneConnections

  constructor(readonly name: string) {
    this.tokens = new Tokens(`${sampleSignKey} ${name}`)
    this.pushes = new PushService(this.tokens)
    this.connections = new PhoneConnections(this)
  }

  /** Sends a sign-in code; the server's output shows it to the person who runs `npm start`. */
  sendSmsCode(phoneNumber: string) {
    const code = String(Math.floor(100000 + Math.random() * 900000))
    this.smsCodes.set(phoneNumber, code)
    if (this.name === 'main') console.log(`SMS ${phoneNumber} ${code}`)
    return code
  }

  /** Stores an uploaded file, by default in a new folder, and returns its path below the hospital's address. */
  async storeFile(file: File, filePath = `uploads/${this.files.size + 1}/${file.name}`) {
    const path = `files/${filePath}`
    this.files.set(path, { type: file.type, bytes: new Uint8Array(await file.arrayBuffer()) })
    return path.split('/').map(encodeURIComponent).join('/')
  }
}

const hospitals = new Map<string, Hospital>()

/** The hospital of that name, which the first call creates. */
export function hospitalNamed(name: string) {
  return hospitals.get(name) ?? createHospital(name)
}

export function createHospital(name: string) {
  hospitals.get(name)?.connections.close()
  const hospital = new Hospital(name)
  hospitals.set(name, hospital)
  return hospital
}
