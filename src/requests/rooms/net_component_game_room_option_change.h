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

private:
    void RecvOption(Packet& packet);
};
