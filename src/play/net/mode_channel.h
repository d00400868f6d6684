#pragma once
#include "net/request/exchange.h"
#include "play/loop/play_records.h"
#include "play/result/result_slot.h"

enum class GAMEMODE : int;

// What one mode says and hears while its song runs: the bodies of 345, 346 and 347. This class is the plain dance
// without fever; a mode derives its own, names it in its row, and reaches it through NetScenario_Ingame::Channel.
// There is one for each game.
class ModeChannel {
public:
    virtual ~ModeChannel() = default;
    GAMEMODE Mode() const { return m_gameMode; }

    // Numbers are as wide as their types.
    template <class... Fields>
    void Send(uint8_t subType, const Fields&... fields) const {
        Packet packet = Frame(subType);
        (WriteField(packet, fields), ...);
        packet.Send();
    }

    virtual void SendScore(const MissionReport& report);
    // A spectator's own dance never leaves the device: it only moves the spectator's row.
    virtual void ObserveScore(const MissionReport& report);
    // The packets stand behind the mode, which is this one, and behind the sub-type.
    virtual void RecvScore(uint8_t subType, Packet& packet);
    virtual uint8_t CrazyReport() const { return 3; }  // the sub-type of a player's Crazy hit
    virtual void RecvResult(Packet& packet) { DeliverResult(ReadResultRows(packet)); }

protected:
    Packet Frame(uint8_t subType) const;  // key, mode and sub-type

    static void RecvScoreWithFever(Packet& packet) { RecvPlayerScore(packet, true); }
    static void RecvScoreWithoutFever(Packet& packet) { RecvPlayerScore(packet, false); }
    static void RecvCrazy(Packet& packet);
    static MISSION_JUDGE ReadJudge(Packet& packet);

    ResultRows ReadResultRows(Packet& packet);  // their count, and the rows that are really there
    virtual void ReadResultRow(Packet& packet, ResultSlot& row);
    virtual int ResultRowBytes() const { return 28; }  // that it reads
    virtual void DeliverResult(const ResultRows& rows);  // to the scoreboard

    uint32_t m_ObserverScore = 0;  // the running total of a team mode's spectator

private:
    friend class NetComponent_IngameScore;
    static void RecvPlayerScore(Packet& packet, bool hasFever);

    GAMEMODE m_gameMode{};
};

// The plain Classic dance, whose scores carry the fever.
class FeverChannel : public ModeChannel {
public:
    void SendScore(const MissionReport& report) override;
    void RecvScore(uint8_t subType, Packet& packet) override;
};

template <class Channel>
std::unique_ptr<ModeChannel> MakeChannel() {
    return std::make_unique<Channel>();
}
