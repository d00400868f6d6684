/*
 * Measures the update folder and mails the result through the relay named in the settings.
 * SendMail starts the routine ISendMail, which collects the addresses, fills in a Mail and waits
 * over several frames for its MailDelivery. The routine kept in m_sending also tells whether a
 * mail is under way, and failedSendMail with the log tells how it ended.
 */
#include "diag/smtp_sender.h"

#include "core/rules/custom_function_texts.h"
#include "platform/device/files.h"
#include "platform/device/mail.h"
#include "platform/device/settings.h"
#include "platform/device/text.h"
#include "platform/scene/log.h"

REFLECT(SMTPSender, Component, METHODS(SendMail))

void SMTPSender::OnCreate() {
    Settings::MarkSecret(PASSWORD);
}

void SMTPSender::SendMail() {
    // A call during a delivery is ignored, not queued.
    if (sendedMail()) m_sending = ISendMail();
}

std::string SMTPSender::Describe(uint64_t size) {
    constexpr uint64_t MUCH = 500;  // megabytes
    std::string text = fmt::format(
        "이번주 업로드 되는 리소스 용량 알람고지 입니다.\n이번주 업로드 되는 빌드에서 변경된 리소스의 용량은 {}입니다",
        CustomFunction::GetFileSize(size));
    // The shift cuts to whole megabytes, so the warning starts at 501 and not at a few bytes over
    // 500. The text names the limit itself and has to change along with MUCH.
    if (size >> 20 > MUCH) text += "\n주의! 500MB를 초과하였습니다. 검토가 필요합니다.";
    return text;
}

Routine SMTPSender::ISendMail() {
    std::string folder = Files::DataParent() + "/quaveram_update";
    if (!Files::IsFolder(folder)) throw Error("there is no folder " + folder);

    Mail mail{.host = Settings::GetString(RELAY), .port = Port, .isEncrypted = IsEncrypted};
    mail.user = mail.sender = Settings::GetString(MAILBOX);
    mail.password = Settings::GetString(PASSWORD);
    mail.senderName = "개발자";
    std::string domain = Settings::GetString(DOMAIN);
    // Blank names are skipped, so "art, build," with the domain "@example.org" gives two
    // addresses.
    for (const std::string& name : Text::Split(Settings::GetString(MAIL_ID), ','))
        if (std::string_view trimmed = Text::Trim(name); !trimmed.empty())
            mail.copies.push_back(std::string(trimmed) + domain);
    if (mail.host.empty() || mail.user.empty() || mail.password.empty() || domain.empty() || mail.copies.empty()) {
        Log::Warning("The size isn't mailed: the settings {}, {}, {}, {} and {} say how", RELAY, MAILBOX, PASSWORD,
                     DOMAIN, MAIL_ID);
        co_return;
    }
    // The check above has made sure of at least one address. The first becomes the receiver and
    // leaves the list, or it would get the mail twice.
    mail.receiver = mail.copies.front();
    mail.copies.erase(mail.copies.begin());
    mail.subject = "퀘이베라 업데이트 시스템";
    mail.text = Describe(Files::Size(folder));

    failedSendMail = false;
    // Lives in the routine's own frame, so the reference in the wait below stays valid while the
    // routine is suspended.
    MailDelivery delivery(mail);
    Log::Info("{}로 메일 보냄", mail.receiver);
    co_await Until([&] { return delivery.IsDone(); });
    failedSendMail = !delivery.Error().empty();
    if (failedSendMail) {
        Log::Warning("The mail can't be sent: {}", delivery.Error());
        co_return;
    }
    Log::Info("{}로 메일 보내기 완료", mail.receiver);
    for (const std::string& copy : mail.copies) Log::Info("참조 : {}", copy);
}
