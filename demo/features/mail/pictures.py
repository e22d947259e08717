from draw import *

out = Folder("mail")
out.tab("ui/chatfrdUI/mailUI_SysMailWork.png", "系统邮件", True, 140)
out.tab("ui/chatfrdUI/mailUI_frdMailWork.png", "好友邮件", True, 140)
out.panel("ui/chatfrdUI/mailUI_note.png", 300, 40, "#a48b94", None, 18)
out.icon("ui/chatfrdUI/mailUI_liwu.png", "", "rose", gift, ribbon)
out.icon("ui/commonUI/commonUI_SystemMail_Icon.png", "", "sky", letter, envelope)
out.badge("ui/commonUI/commonUI_mailNoRead.png", "未读", "berry")
out.badge("ui/commonUI/commonUI_mailAttach.png", "附件", "amber")
out.badge("ui/commonUI/commonUI_mailRead.png", "已读", "plain")
