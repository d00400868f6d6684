#pragma once
#include "lobby/rooms/room_entry.h"
#include "lobby/rooms/room_info.h"
#include "lobby/rooms/rotation_game_mode.h"
#include "requests/net_component_req_shop_secret.h"

class NetScenario_CreateRoom;
class NetScenario_RoomList;
class QuizEventTile;
class RoomListWrap;
class ScrollView;
class ShopPackageSlot;
struct QuizEventInfo;

// The lobby's rooms, of this server and of others, with the menus that stand among them; and every way into a room
// that the lobby offers.
class RoomListUI : public Component {
    COMPONENT(RoomListUI)
public:
    using Info = std::shared_ptr<RoomInfo>;
    using Ending = RoomEntry::Ending;

    static Ref<RoomListUI> Inst() { return m_Inst; }  // none outside the lobby
    void OnCreate() override;
    void OnStart() override { SetHoldingMenu(); }
    void OnLateFrame() override;
    void OnDisable() override;

    // ---- The list. It is drawn anew once in a frame in which it has changed, but not while a finger is at work.
    void ReqRoomList();
    void AddRoom(const Info& room);
    void DeleteRoom(int id, uint32_t serverNumber);
    void SetRoomInfo(const Info& room);  // of this server, or a menu; it shows with the next change
    Info GetRoomInfo(int id) const;      // of this server; none for one that isn't listed
    void Setting();                      // draws it now
    void GameRoom() { ShowView(true); }
    void TalkRoom() { ShowView(false); }

    // ---- The menus in it (room_list_menus.cpp). The row that shows one adopts its object.
    Ref<SceneObject> QuickMenuList, MeetingRoomMenu, RotationMenu, VaruvasShop, PackageShop;
    void RefreshMenuList();
    Ref<ShopPackageSlot> SetShopPackage();
    void SetRotationMode();  // today's
    void SetRotationMode(RotationGameMode mode);
    void RefreshTrishsShop();  // fetches the times of Varuva's shop, and shows its tile during them
    void OpenVaruvasShop();
    void CloseVaruvasShop();
    void GotoVaruvasShop();
    bool RefreshedVaruvasShop = false;

    // ---- Into a room (room_list_joining.cpp)
    void CreateRoom();
    void CreateRoomFor(GAMEMODE mode, Ending then);  // an open one, whose scene the caller loads
    void CreateRoom_Mode(GAMEMODE mode);
    void EnterRoomNumber();
    void EnterQuick();
    void EnterQuick_Mode(GAMEMODE mode);
    void EnterListed(const RoomInfo& room);  // as a touch on its tile does
    void AskForPassword(int id);             // of a room into which somebody is followed
    // The popup in which a secret room's password is typed, or a punching room's code guessed.
    Routine OpenLock(RoomInfo room, Callback<void()> whenOpen = {});
    void SetMale() { CheckMeetingRoom(true); }
    void SetFemale() { CheckMeetingRoom(false); }
    void EnterRotationMode();
    void EnterRankingMatchRoom();
    void EnterQuizEvent();
    static bool IsQuickEnterableRoom(const RoomInfo& room, GAMEMODE mode);
    static bool IsRefusedWithoutFam(GAMEMODE mode);  // tells the player

    // The moves of a ranking duel, which stays in the lobby's scene.
    void CreateRoom_FromLadder(const std::string& password, Ending then);
    void SetRoom(int room, const std::string& password, ENTER_TYPE type, Ending then);
    void EnterRoom(int room, const std::string& password, ENTER_TYPE type, Ending then);  // from no room
    void LeaveRoom(Ending then);
    Routine UpdateAndEnterRoom(int room, std::string password, ENTER_TYPE type, Ending then);  // on a new server

private:
    // Where those meet who want the same: in a listed room of any server, or else in a new one.
    struct Gathering {
        GAMEMODE mode;
        std::string password, title;
        std::function<bool(const RoomInfo&)> fits;
        Callback<void()> onOtherServer;
        Ending then;
    };

    void ShowView(bool isPlayRoom);
    void ScrollAfterClosing(int left);
    void SetHoldingMenu();
    void PutMenu(int id, bool RoomInfo::*kind);
    void OnQuizEventInfo(const std::shared_ptr<QuizEventInfo>& info);
    Routine FollowRotation();
    Routine IUpdateVaruvasShop(NetComponent_ReqShopSecret::Periods periods);

    bool IsOnTheWay() const { return m_Click || RoomEntry::IsUnderWay(); }
    void Create(const std::string& title, const std::string& password, GAMEMODE mode, Ending then);
    Routine OfferPass(GAMEMODE mode);  // which the player needs to open a room for it
    void CreateAndTell(const std::string& password, GAMEMODE mode, Ending then);
    void Created();
    void NotCreated(int result);
    void Gather(const Gathering& gathering);
    void GatherInRotation(GAMEMODE mode, Ending then);
    void CheckMeetingRoom(bool isMale);

    static inline Ref<RoomListUI> m_Inst;

    std::vector<Info> m_RoomInfoDic, m_anotherRoomInfoDic;  // both in the list's order
    bool m_hasChanged = false;
    double m_calmUntil = 0;
    std::vector<int> m_leftByClosed;  // rooms that were left when one closed, since the list was drawn
    bool m_isPlayRoom = true;         // else talk and punching rooms are shown
    Ref<RoomListWrap> m_Wrap;
    Ref<SceneObject> m_GameRoomButton, m_TalkRoomButton;
    Ref<NetScenario_RoomList> m_NetRoom;

    Ref<SceneObject> SerentaMenu, QuizMenu, SecretMenu;
    Ref<SceneObject> m_nobodyDances, m_nobodyTalks;  // what an empty view says
    Ref<QuizEventTile> m_quizEventTile;
    std::shared_ptr<QuizEventInfo> m_Info;
    RotationGameMode m_todaysGameMode = RotationGameMode::NONE;
    Request<NetComponent_ReqShopSecret> netShopSecret;
    Routine m_rotation, m_varuvasTimes;

    Ref<NetScenario_CreateRoom> m_Create;
    bool m_Click = false;  // a room is being created
    Ending m_whenCreated;
    bool m_tellsWhyNotCreated = false;
};
