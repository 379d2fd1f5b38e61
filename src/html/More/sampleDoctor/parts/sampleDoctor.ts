/** Whom the sample pages show. */
export const doctor = {
  name: '沈若兰',
  hospital: '云溪市人民医院 儿科',
  specialities:
    '擅长儿童呼吸系统疾病、过敏性疾病的诊治，尤其是小儿哮喘、反复呼吸道感染和慢性咳嗽的长期管理。',
  education: '毕业于临湖大学医学院儿科学专业，医学硕士。曾在国内儿童医学中心进修小儿呼吸内镜一年。',
  research: '主持市级科研课题两项，发表论文十余篇，获市科技进步三等奖一次。'
}
