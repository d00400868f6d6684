#pragma once
#include "avatar/model/look_types.h"
#include "data/tables/ordered_map.h"
#include "platform/scene/component.h"

class NetComponent_MSN;

struct MSNInfo {
    uint32_t UID = 0;
    std::string Name;
    GENDER Gender = GENDER::FEMALE;
    uint32_t GroupUID = 0;
    bool IsLogin = false;
};

// The player's friends, the requests that wait for an answer, and who is blocked; each in the order in which windows
// show them. EventHub::OnUpdateMSN tells of changes. Names match in any case.
class MSNManager : public Component {
    COMPONENT(MSNManager)
public:
    using Contact = std::shared_ptr<MSNInfo>;
    using Contacts = OrderedMap<uint32_t, Contact>;
    using Answer = Callback<void(bool isDone)>;

    static Ref<MSNManager> Inst() { return m_Inst; }
    static bool IsBlocked(const std::string& name) { return m_Inst && m_Inst->CheckListBlock(name); }
    void OnCreate() override;
    void OnDestroy() override;

    bool IsInit() const { return UpdateFriend && UpdateBlock; }
    std::vector<Contact> FriendArray() const;
    std::vector<Contact> RequestArray() const;
    std::vector<Contact> BlockArray() const;
    bool CheckIsFriend(uint32_t uid) const { return m_FriendDic.contains(uid); }
    bool CheckIsFriend(const std::string& name) const;
    bool CheckIsLogin(const std::string& name) const;  // strangers count as online
    bool CheckListBlock(const std::string& name) const;

    // ---- What the player does. An answer is heard only when the request went out.
    void Init();
    void ReloadBlcok();
    bool AddFriend(const std::string& name, Answer answer = {});  // whether it went out
    void AddBlock(const std::string& name, Answer answer = {});   // which ends a friendship
    void Accept(uint32_t uid);
    void RemoveFriend(uint32_t uid);  // also refuses a request
    void RemoveBlock(uint32_t uid);
    void SeeRequests();  // none of them is new any more
    // The item that ends all relations: used by that player, or by this one.
    void RemoveConnection(uint32_t uid);
    void ClearConnection();

    // ---- What the server tells
    void Net_SetFriendList(Contacts friends);
    void Net_SetRequestList(Contacts requests);
    void Net_SetBlockList(Contacts blocks);
    void Net_AddFriend(Contact info);
    void Net_AddRequest(Contact info);
    void Net_AddBlock(Contact info);
    void Net_RemoveFriend(uint32_t uid);
    void Net_RemoveRequest(uint32_t uid);
    void Net_RemoveBlock(uint32_t uid);
    void Net_Login(uint32_t uid, bool isLogin);

    bool IsEditMode = false;
    bool UpdateFriend = false;
    bool UpdateBlock = false;

private:
    void Order();
    void ApplyLogins(Contacts& contacts) const;
    void ForgetLogins() { m_LoginData.clear(); }  // nobody tells who has left while the link was lost
    void ForgetChecked(uint32_t uid);
    bool IsChecked(uint32_t uid) const;
    void MSNEditMode(bool isEditMode) { IsEditMode = isEditMode; }
    void ChangeNickName(uint32_t uid, const std::string& newName);

    static inline Ref<MSNManager> m_Inst;
    std::vector<uint32_t> m_CheckedRequest;  // the requests that the player has seen, as the file has them
    Contacts m_FriendDic, m_RequestDic, m_BlockDic;
    std::map<uint32_t, bool> m_LoginData;  // also of those who are no friends yet
    std::shared_ptr<NetComponent_MSN> m_NetMSN;
};
