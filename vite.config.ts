import vue from '@vitejs/plugin-vue'
import { playwright } from '@vitest/browser-playwright'
import { fileURLToPath } from 'node:url'
import { defineConfig } from 'vitest/config'
import { hospital } from './hospital/plugin.ts'
import { browserFlags, findBrowser } from './scripts/browser.mjs'

const address = { host: '127.0.0.1', port: Number(process.env.PORT || 8080), strictPort: true }

export default defineConfig({
  plugins: [vue(), hospital()],
  resolve: { alias: { '@': fileURLToPath(new URL('./src', import.meta.url)) } },
  server: address,
  preview: address,
  test: {
    projects: [
      {
        extends: true,
        test: {
          name: 'node',
          environment: 'node',
          include: ['{src,hospital,test}/**/*.test.ts'],
          exclude: ['**/*.page.test.ts']
        }
      },
      {
        extends: true,
        test: {
          name: 'page',
          include: ['{src,hospital,test}/**/*.page.test.ts'],
          browser: {
            enabled: true,
            headless: true,
            screenshotFailures: false,
            viewport: { width: 375, height: 667 },
            provider: playwright({ launchOptions: { executablePath: findBrowser(), args: browserFlags } }),
            instances: [{ browser: 'chromium' }]
          }
        }
      }
    ]
  }
})
