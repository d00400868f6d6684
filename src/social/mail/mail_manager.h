#pragma once
#include "data/tables/ordered_map.h"
#include "net/request/reply.h"
#include "platform/scene/component.h"
#include "social/mail/mail_item_info.h"

class MailList;
class MailPopup;
class MailSystem;
class NetComponent_MailSystem;
enum class USERINFO_TYPE : int;

// Keeps the mailbox, and does all that is done with mail. The log-in makes it; it takes mail from Init on.
class MailManager : public Component {
    COMPONENT(MailManager)
public:
    using Answer = Callback<void(bool isDone)>;
    static constexpr int CAPACITY = 200;

    static Ref<MailManager> Inst() { return m_Inst; }
    static bool IsRunningSequence() { return m_Inst && m_Inst->m_RunningSequence; }
    void OnCreate() override;
    void OnDestroy() override;
    void Init(Ref<MailSystem> system, Ref<MailPopup> popup);
    bool IsInited() const { return m_inited; }
    bool MailUIActive() const;

    // ---- What it holds
    void ReceiveMail(MailRef mail);
    void PushMail() { NowCreating = true; }  // holds back what arrives
    void PullMail();
    std::vector<MailRef> GetList(MailShelf shelf) const;
    bool IsContainNewItem(eMailType type) const;
    int Count() const;
    int GetMailFullPercent() const { return Count() * 100 / CAPACITY; }

    // ---- One mail
    void OpenMail(MailRef mail);  // an unread one when the server knows that it is read
    void ReceiveItem(MailRef mail);
    Routine ReserveDelete(MailRef mail);  // asks first
    Reply Delete(MailRef mail);
    void DeleteMail(int64_t id);  // one that was never filed, in silence
    // Without an answer, a success closes the popup.
    void SendMail(const std::string& name, const OutgoingMail& mail, Answer answer = {});
    void SuccessSendPesterItem(int64_t id);

    // ---- Many, one after the other. One sequence runs at a time.
    // It names who was refused, and hands on whom it hasn't reached.
    using Names = std::vector<std::string>;
    void SendMail(const Names& names, const OutgoingMail& mail, Callback<void(const Names& missed)> then);
    void DeleteAll(std::vector<MailRef> mails);
    void ReceiveAll(std::vector<MailRef> mails);
    void StopSequence() { m_isStopped = true; }  // those two end with the request that is out

    static std::vector<std::string> LastReceivers();

    Ref<MailList> MailListScript;
    Ref<MailPopup> MailPopupScript;

private:
    struct Sequence {
        size_t count = 0;
        bool goesOn = false;  // after a refusal, and with the mailbox closed
        std::function<Reply(size_t index)> ask;
        std::function<void(size_t done)> end;
    };
    Routine Run(Sequence sequence);
    Routine EndLoadingSoon();
    void Announce(const MailItemInfo& mail);
    void Show(const MailRef& mail);
    Reply Take(MailRef mail);
    Routine RefetchTaken(MailRef mail);
    Routine RefetchAll(std::vector<USERINFO_TYPE> kinds);
    MailRef Filed(const MailItemInfo& mail) const;
    void RefreshMailList();

    static inline Ref<MailManager> m_Inst;
    Ref<MailSystem> m_mailSystem;
    std::shared_ptr<NetComponent_MailSystem> m_NetMail;
    std::array<OrderedMap<int64_t, MailRef>, MAIL_SHELVES> m_shelves;
    std::vector<MailRef> m_CreatedItemList;
    bool NowCreating = false;
    bool m_inited = false;
    bool m_NowMailListLoading = false;  // what arrives is the stored mail, and no news
    bool m_RunningSequence = false;
    bool m_isStopped = false;
};
