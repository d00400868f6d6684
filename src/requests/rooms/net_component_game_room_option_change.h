#pragma once
#include "net/request/event_component.h"

enum class GAMEMODE : int;
enum class LevelSection : int;
enum class MusicBPMSection : int;
struct GameRoomOption;

// Sends the master's choices, and raises EventHub::ChangeGameRoomOption with a new record for each one that the server
// announces, then NextCallback. A change has no answer of its own.
class NetComponent_GameRoomOptionChange : public EventComponent_OneWay {
public:
    NetComponent_GameRoomOptionChange();

    // Some modes have stages and songs of their own, whatever is asked for.
    void ChangeOption(const GameRoomOption& option);
    void ChangeOption(const GameRoomOption& option, int minLevel, int maxLevel);  // with a song between these levels
    void ChangeOption(const GameRoomOption& option, const std::string& name, const std::string& password);
    void ChangeOption(const GameRoomOption& option, GAMEMODE mode, int stage, bool isRandomStage, int music,
                      bool isRandomMusic, LevelSection levelSection, MusicBPMSection bpmSection, uint32_t wrType);
    // A room of the beat runner.
    void ChangeRoomOptionRuraDivove(GAMEMODE mode, const std::string& name, const std::string& password, int music);
    void ReqRoomOption();

    // A change builds on the last one that was sent, as long as the server has not announced that. Else on the room's.
    GameRoomOption& Latest(GameRoomOption& ofRoom);

private:
    void SendByModesRules(GameRoomOption option, int song);
    void CountRequest();
    bool IsAnswerLate() const;
    void AskAfterSilence(Outcome& outcome);
    void RecvOption(Packet& packet);

    std::shared_ptr<GameRoomOption> m_sent;
    Reply m_stake;         // a punching room's prize, until the server has taken or refused it
    int m_unanswered = 0;  // each request brings an announcement, unless the server drops it
    double m_askedAt = 0;  // the first of these
};
