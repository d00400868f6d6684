#pragma once
#include "net/request/event_component.h"
#include "social/fam/fam_requests.h"

enum class DAY : int;
enum class PRICE_TYPE : int;
struct AttendanceFamInfo;
struct FamInfo;

// Fetches the player's membership and a fam into the records that FamManager keeps, and hears what the other members do
// (fam_news.cpp). Each request has its own outcome; a result that nobody knows is a failure.
class NetComponent_Fam : public EventComponent {
public:
    explicit NetComponent_Fam(FamInfo& shown);

    // Anything of the table in fam_requests.h.
    template <class... Fields>
    Reply Send(const FamRequest& request, const Fields&... fields) {
        return Asking(request, Ask(request.exchange, fields...));
    }
    Reply SendAboutMember(const FamRequest& request, uint32_t uid);  // the chat tells of it
    Reply Leave();
    Reply RefuseSilently(uint32_t applicant);  // whatever comes of it, unless nothing does

    Reply ReqUserFamInfo();
    // With its members, and for an administrator its applicants. `record` is for who only wants to know them: it is
    // filled in place of the shown fam, and without applicants.
    Reply ReqFamInfo(const std::string& famName, std::shared_ptr<FamInfo> record = nullptr);
    Reply ReqWaitingList();
    Reply SendEventInfo();  // raises FamEventInfo
    Reply ReqFamInventory();
    Reply ReqChangeFamProfile(int skin, int background);
    Reply ReqPurchaseAttence(int type, PRICE_TYPE priceType, int id, DAY period);
    Reply ReqFamAttenceInfo(std::shared_ptr<AttendanceFamInfo> board);  // fills it

private:
    static constexpr double PATIENCE = 10;
    template <class... Fields>
    Reply AskAboutFam(const Exchange& exchange, const Fields&... fields) {
        return Ask(exchange, fields...).Limit(PATIENCE);
    }
    Reply Asking(const FamRequest& request, Reply reply);
    Reply TellingChat(const FamRequest& request, Reply reply);
    void RecvGuild1(Packet& packet);
    void RecvGuild2(Packet& packet);
    void RecvNews(int kind, Packet& packet);
    bool IsFamAwaited();
    void RecvFam(Packet& packet);
    void RecvMembers(Packet& packet);

    struct FamLoad {
        Reply reply;
        std::shared_ptr<FamInfo> record;  // none: the shown one
    };
    FamInfo& m_shown;                // its owner's
    std::deque<FamLoad> m_famLoads;  // a fam comes in two messages, of which only the first answers the request
    bool m_knowsItems = false;       // without their list, what a fam wears isn't taken for expired
};
