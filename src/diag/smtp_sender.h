#pragma once
#include "platform/scene/component.h"

struct Mail;

// Mails the size of what this week's build will upload, for the developer who puts it together. The update folder lies
// beside the client's data folder. Who mails to whom stands in the settings, and without all of them nothing is sent.
class SMTPSender : public Component {
    COMPONENT(SMTPSender)
public:
    static constexpr const char* RELAY = "SizeMail.Relay";        // the mail server's name
    static constexpr const char* MAILBOX = "SizeMail.Mailbox";    // who logs in and sends
    static constexpr const char* PASSWORD = "SizeMail.Password";  // enciphered on the device
    static constexpr const char* DOMAIN = "SizeMail.Domain";      // of all receivers: "@example.org"
    static constexpr const char* MAIL_ID =
        "SizeMail.Receivers";  // their names with commas between them, the main one first

    void OnCreate() override;
    void SendMail();  // one at a time
    bool sendedMail() const { return !m_sending.IsRunning(); }
    bool failedSendMail = false;  // the last one

    // What the relay speaks, which tests change.
    static inline uint16_t Port = 587;
    static inline bool IsEncrypted = true;

private:
    Routine ISendMail();
    static std::string Describe(uint64_t size);

    Routine m_sending;
};
