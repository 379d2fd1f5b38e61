import { createApp, h } from 'vue'

createApp({ render: () => h('main', '禾苗台') }).mount('#app')
