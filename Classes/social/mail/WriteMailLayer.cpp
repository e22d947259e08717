#include "Classes/social/mail/WriteMailLayer.h"

#include "Classes/core/util/OneLine.h"
#include "Classes/ui/tipS.h"
#include "engine/draw/Label.h"

namespace {

constexpr Tags kTitleField{4}, kPaper{7}, kSend{9}, kFriend{10}, kContentField{11}, kBack{13};  // of the form
constexpr int kForm = 5, kInput = 22;
constexpr int kLongestContent = 300;

Ui addInput(const Ui& field, int characters) {
    Ui box = field.addEditBox(field.size(), 20, characters, field.middle());
    return box.font(fonts::kYaHeiChinese).color(ink::kBrown).z(2).tag(kInput);
}

}  // namespace

bool WriteMailLayer::init() {
    Ui form = showLayout("writeMail")[kForm];
    if (!form) return false;
    for (int caption : {1, 5, 6}) form[caption].stroke(1);
    form[kBack].onTap(method(this, &WriteMailLayer::BtnBack));
    form[kFriend].onTap(method(this, &WriteMailLayer::BtnFriend));
    form[kSend].onTap(method(this, &WriteMailLayer::BtnSend));

    Ui written = form[kPaper].addLabel("", 20, {20, form[kPaper].size().height - 20}).font(fonts::kHelvetica);
    written.color(ink::kBrown).anchor(0, 1).size({535, 330}).align(Align::Left, VerticalAlign::Top).z(3);
    title_ = addInput(form[kTitleField], kLongestMailTitle);
    content_ = addInput(form[kContentField], kLongestContent).placeholder("点击输入邮件内容……");
    content_.onTyped([written](const std::string& text) { written.text(text); });
    return true;
}

void WriteMailLayer::BtnSend() {
    logLine("btn send button");
    if (title_.text().empty())
        tipS::create("no title txt");
    else if (content_.text().empty())
        tipS::create("no main txt");
}

void WriteMailLayer::BtnFriend() { logLine("btn add friend button"); }

void WriteMailLayer::BtnBack() {
    logLine("back from writeMailLayer");
    close();
}
