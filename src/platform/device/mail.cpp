/*
 * Turns a Mail into an SMTP transfer on the base class's curl handle. The constructor builds the
 * envelope, the headers and the body in turn, sets them as options and starts; a bad address ends
 * it earlier with Fail. Curl reads these three while it sends, so members hold them until the
 * destructor.
 */
#include "platform/device/mail.h"

#include <curl/curl.h>

#include "platform/device/text.h"

// Letters beyond ASCII may not stand in a header as they are. A line break there would begin another header.
static std::string MailHeaderText(std::string_view text) {
    // With "Hi" as text this gives "=?UTF-8?B?SGk=?=".
    return "=?UTF-8?B?" + Text::ToBase64(text) + "?=";
}

MailDelivery::MailDelivery(const Mail& mail) {
    std::vector<std::string> receivers{mail.receiver};
    receivers.insert(receivers.end(), mail.copies.begin(), mail.copies.end());
    curl_slist *envelope = nullptr, *headers = nullptr;
    std::string copies;
    for (const std::string& receiver : receivers) {
        // A line break would begin another header, and an angle bracket would end the address too
        // early.
        if (receiver.find_first_of("\r\n<>") != receiver.npos) {
            // The member does not hold the list yet, so the destructor would not free it.
            curl_slist_free_all(envelope);
            Fail("not a mail address: " + receiver);
            return;
        }
        envelope = curl_slist_append(envelope, ("<" + receiver + ">").c_str());
        // Compares places, not texts: only the first entry is left out of the copies, even if a
        // copy repeats its address. Copies a and b become "<a>, <b>".
        if (&receiver != &receivers.front()) copies += (copies.empty() ? "" : ", ") + ("<" + receiver + ">");
    }
    m_receivers = envelope;
    headers =
        curl_slist_append(headers, ("From: " + MailHeaderText(mail.senderName) + " <" + mail.sender + ">").c_str());
    headers = curl_slist_append(headers, ("To: <" + mail.receiver + ">").c_str());
    if (!copies.empty()) headers = curl_slist_append(headers, ("Cc: " + copies).c_str());
    headers = curl_slist_append(headers, ("Subject: " + MailHeaderText(mail.subject)).c_str());
    m_headers = headers;

    curl_mime* content = curl_mime_init(m_handle);
    m_content = content;
    curl_mimepart* text = curl_mime_addpart(content);
    // Curl copies the text here, so the Mail need not outlive the constructor.
    curl_mime_data(text, mail.text.data(), mail.text.size());
    curl_mime_type(text, "text/plain; charset=utf-8");
    curl_mime_encoder(text, "base64");

    curl_easy_setopt(m_handle, CURLOPT_URL, fmt::format("smtp://{}:{}", mail.host, mail.port).c_str());
    // CURLUSESSL_ALL makes the transfer fail when the server offers no encryption, rather than go
    // on without it.
    curl_easy_setopt(m_handle, CURLOPT_USE_SSL, long(mail.isEncrypted ? CURLUSESSL_ALL : CURLUSESSL_NONE));
    if (!mail.user.empty()) {
        curl_easy_setopt(m_handle, CURLOPT_USERNAME, mail.user.c_str());
        curl_easy_setopt(m_handle, CURLOPT_PASSWORD, mail.password.c_str());
    }
    curl_easy_setopt(m_handle, CURLOPT_MAIL_FROM, ("<" + mail.sender + ">").c_str());
    // The envelope decides who receives the mail; the To and Cc headers only show it.
    curl_easy_setopt(m_handle, CURLOPT_MAIL_RCPT, envelope);
    curl_easy_setopt(m_handle, CURLOPT_HTTPHEADER, headers);
    curl_easy_setopt(m_handle, CURLOPT_MIMEPOST, content);
    Start();
}

MailDelivery::~MailDelivery() {
    // Comes first, so that curl has stopped using the lists before they are freed. Those never
    // built are null, which the free functions accept.
    Cancel();
    curl_mime_free(static_cast<curl_mime*>(m_content));
    curl_slist_free_all(static_cast<curl_slist*>(m_headers));
    curl_slist_free_all(static_cast<curl_slist*>(m_receivers));
}
