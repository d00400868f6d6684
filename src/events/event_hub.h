#pragma once
#include "events/event.h"
#include "platform/scene/component.h"

class CharInfo;
class DateTime;
class KeyNoteBaseInfo;
class SceneObject;
struct ABInfo;
struct AuctionInven;
struct BombTeamInfo;
struct CharacterInfomation;
struct CreateItemInfo;
struct DanceFighter_RecvScore;
struct DanceFighter_RecvUser;
struct Dealer_data;
struct Dealer_SellData;
struct ExplorerData;
struct FamEventInfoData;
struct FamMessage;
struct FreeBBSCommentData;
struct FreeBBSTextData;
struct GameRoomOption;
struct JellyCatNetData;
struct JudgedPlayer;
struct MusicInfo;
struct PetData;
struct PoolPlayer;
struct QuizEventInfo;
struct RankingMatchResultInfo;
struct ResultSlot;
struct ServerInfo;
struct TalkInfo;
struct TradeInfo;
template <class Key, class Value>
class OrderedMap;
enum class BoastPopup_Type : int;
enum class ChatType : int;
enum class DAY : int;
enum class e_DEAR_PACKET_TYPE : int;
enum class eHeadlineType : int;
enum class eInGameJudgeType : int;
enum class eItemType : int;
enum class ENTER_TYPE : int;
enum class ePET_ACTION_PLUG : int;
enum class eTextColorType : int;
enum class GAMEMODE : int;
enum class GENDER : int;
enum class INGAMECTRL_CLASSIC : int;
enum class JELLYCAT_MODESTATE : int;
enum class MeetingGenderType : int;
enum class MenuState : int;
enum class MISSION_JUDGE : int;
enum class MISSION_TEAM_JUDGE : int;
enum class PetPacketType : int;
enum class PetTag : int;
enum class PRICE_TYPE : int;
enum class SPACE_JUDGE : int;
enum class TEAM : int;

// Carries what happened from whoever notices it to whoever cares; neither knows the other.
//   EventHub::OnChangeCash.Add(this, &LobbyTag::ShowCash);     // and Remove with the same pair
//   EventHub::ChangeCash(120);
// Events are raised while a hub lives, on the main thread. Their lists outlive it, so that a screen that goes down
// together with the hub can still remove its handlers; a new hub starts with empty lists.
class EventHub : public Component {
    COMPONENT(EventHub)
public:
    void OnCreate() override;

    // The hub created last, or null once it is gone.
    static Ref<EventHub> Inst() { return s_instance; }

    static int GetYesOrSquenceCount() { return OnYesOrNoSquence.Count(); }
    static void ClearYesOrNoSquence() { OnYesOrNoSquence.Clear(); }
    static bool Squence_PopupOK_HaveEvent() { return s_instance && !OnSquence_PopupOK.IsEmpty(); }
    static bool AddedNetStrength() { return s_instance && !OnSendNetStrength.IsEmpty(); }
    static bool IsAddedReceiveRequestRankingRoomTimeMethod() { return !OnReceiveRequestRankingRoomTime.IsEmpty(); }
    template <class Operation>
    static void RemoveAllEvent_OnChangeGameRoomOption(Operation operation) {
        OnChangeGameRoomOption.RemoveAll(operation);
    }

private:
    template <class Signature>
    class HubEvent;
    template <class... Args>
    class HubEvent<void(Args...)> : public Event<void(Args...)> {
    public:
        void operator()(Args... args) const {
            if (s_instance) Event<void(Args...)>::operator()(std::forward<Args>(args)...);
        }
    };

    // How events hand things over. A record that a server sent is shared by the raiser and all handlers, and whoever
    // needs it longer keeps it; what lives in a table, a chart or the scene comes as a plain pointer.
    using String = const std::string&;
    template <class T>
    using List = const std::vector<T>&;
    template <class T>
    using Shared = const std::shared_ptr<T>&;
    template <class T>
    using SharedList = const std::vector<std::shared_ptr<T>>&;
    using ExplorerDataReceiver = Callback<void(const std::map<uint8_t, std::shared_ptr<ExplorerData>>& bySlot)>;

public:
#define EVENT(Name, ...) EVENT_AS(On##Name, Name __VA_OPT__(, ) __VA_ARGS__)
#define EVENT_AS(OnName, Name, ...)            \
    static HubEvent<void(__VA_ARGS__)> OnName; \
    static constexpr const HubEvent<void(__VA_ARGS__)>& Name = OnName;
#define EVENT_WITH_RULE(Name, ...)               \
    static HubEvent<void(__VA_ARGS__)> On##Name; \
    static void Name(__VA_ARGS__);
#include "events/event_list.inc"
#undef EVENT
#undef EVENT_AS
#undef EVENT_WITH_RULE

private:
    static Ref<EventHub> s_instance;
};
