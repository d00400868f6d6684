/*
 * Passes on three kinds of chat line: private whispers, talk inside a fam, and shouts to one
 * server or to all of them. A request arrives under one message number, and the line goes out
 * under another, with the same body for everyone who hears it. Computer players answer whispers
 * and fam talk after a short delay, through the same sending methods as a real player's line. A
 * shout costs an item, which is used up only once nothing can refuse it any more.
 */
#include "server/social/chat_channels.h"

#include "server/items/belongings.h"
#include "server/rooms/rooms.h"
#include "server/social/fam_office.h"
#include "server/social/friends.h"
#include "server/social/pen_pals.h"

namespace Local {

ChatChannels::ChatChannels(GameWorld& world) : Family(world) {
    On(428, Call(&ChatChannels::PassOnWhisper));
    On(391, Call(&ChatChannels::PassOnFamLine));
    On(369, Call(&ChatChannels::PassOnShout));
    MayRefuse(369);
    // A command that names a player asks for their UID.
    On(352, 3, [](Request& request) {
        GameAccount* named = request.world.FindByName(request.Text(60));
        named ? request.Done(BodyWriter().U32(named->uid)) : request.Refuse();
    });
}

void ChatChannels::Whisper(const GameAccount& sender, const GameAccount& receiver, const std::string& text) {
    BodyWriter line = BodyWriter().U8(DONE).Text(receiver.name, 60).Text(sender.name, 60).CountedText(text);
    world.Tell(sender, 429, line);
    // Who whispers to themselves has already been sent the line above and would see it twice.
    if (&receiver != &sender) world.Tell(receiver, 429, line);
}

void ChatChannels::PassOnWhisper(Request& request) {
    GameAccount* receiver = world.FindByName(request.Text(60));
    std::string text = request.CountedText();
    if (!receiver || !world.Get<Friends>().IsOnline(*receiver)) return request.Refuse();
    Whisper(request.account, *receiver, text);
    if (!IsComputer(*receiver)) return;
    // The answer comes after this request has ended, so the callback holds both accounts by
    // address and not the request. They swap roles: the computer player is now the sender.
    After(2, [this, receiver, &sender = request.account] { Whisper(*receiver, sender, FriendlyWords(world)); });
}

void ChatChannels::PassOnFamLine(Request& request) {
    std::string text = request.CountedText();
    FamOffice& office = world.Get<FamOffice>();
    const Fam* own = office.FamOf(request.account);
    if (!own) return;
    SayInFam(*own, request.account, text);
    // Only the fam's UID is kept, as the fam may be dissolved or moved in its list during the
    // delay. If it is gone, or no computer player can speak for it, nothing is said.
    After(3, [this, &office, uid = own->uid] {
        const Fam* fam = office.Find(uid);
        if (const GameAccount* member = fam ? office.AnyComputer(*fam) : nullptr)
            SayInFam(*fam, *member, FriendlyWords(world));
    });
}

void ChatChannels::SayInFam(const Fam& fam, const GameAccount& speaker, const std::string& text) {
    world.Get<FamOffice>().Announce(fam, 392, BodyWriter().Text(speaker.name, 60).CountedText(text));
}

void ChatChannels::Broadcast(const GameAccount& sender, const Shout& shout) {
    BodyWriter line;
    line.Text(sender.name, 60).U8(shout.kind).U8(shout.headline).U8(shout.color).CountedText(shout.text);
    const Rooms& rooms = world.Get<Rooms>();
    // With a null source the loop compares no servers, so every account with a session hears the
    // shout.
    const ServerSession* source = shout.kind == TO_OWN_SERVER ? world.SessionOf(sender) : nullptr;
    for (const auto& listener : world.Accounts) {
        const ServerSession* session = world.SessionOf(*listener);
        if (session && (!source || rooms.ServerOf(*session) == rooms.ServerOf(*source)))
            world.Tell(*listener, 371, line);
    }
}

void ChatChannels::PassOnShout(Request& request) {
    constexpr uint32_t SHOUT_TO_ALL = 20, SHOUT_TO_OWN = 21;
    // Braces evaluate from left to right, which keeps the reads in the order the fields arrive.
    Shout shout{request.U8(), request.U8(), request.U8(), request.CountedText()};
    Belongings& belongings = request.Own<Belongings>();
    if (world.Rules.IsChatBanned()) return request.Refuse();
    // An unknown kind looks for the second item here, but the next check refuses it before
    // anything is used up.
    OwnedThing* item = belongings.Find(ThingKind::GENERAL, shout.kind == TO_ALL_SERVERS ? SHOUT_TO_ALL : SHOUT_TO_OWN);
    if (!item || (shout.kind != TO_ALL_SERVERS && shout.kind != TO_OWN_SERVER)) return request.Refuse();
    belongings.UseUp(*item);
    request.Done();
    Broadcast(request.account, shout);
}

FAMILY(ChatChannels)

}  // namespace Local
