#pragma once

#include "platform/device/transfer.h"

struct Mail {
    std::string host;
    uint16_t port = 587;
    // Without it, name and password would cross the network in the clear.
    bool isEncrypted = true;
    std::string user, password;
    std::string sender, senderName;
    std::string receiver;
    std::vector<std::string> copies;
    std::string subject, text;
};

// Hands one mail to a mail server.
class MailDelivery : public Transfer {
public:
    explicit MailDelivery(const Mail& mail);
    ~MailDelivery() override;

private:
    void* m_receivers = nullptr;
    void* m_headers = nullptr;
    void* m_content = nullptr;
};
