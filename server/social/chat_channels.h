#pragma once
#include "server/world/family.h"

namespace Local {

struct Fam;

// Whispers, the talk of a fam, and shouts. Every line also goes back to who said it.
class ChatChannels : public Family {
public:
    static constexpr uint8_t TO_ALL_SERVERS = 1, TO_OWN_SERVER = 2;
    struct Shout {
        uint8_t kind = TO_ALL_SERVERS, headline = 0, color = 0;
        std::string text;
    };

    explicit ChatChannels(GameWorld& world);
    void Whisper(const GameAccount& sender, const GameAccount& receiver, const std::string& text);
    void Broadcast(const GameAccount& sender, const Shout& shout);

private:
    void PassOnWhisper(Request& request);
    void PassOnFamLine(Request& request);
    void SayInFam(const Fam& fam, const GameAccount& speaker, const std::string& text);
    void PassOnShout(Request& request);
};

}  // namespace Local
