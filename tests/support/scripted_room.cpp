#include "support/scripted_room.h"

#include "app/scene_manager.h"
#include "app/server.h"
#include "avatar/model/figure_char.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "room/state/waitingroom_state.h"
#include "room/users/user_info_room.h"

ScriptedRoom::ScriptedRoom() {
    uint32_t uid = Account().uid;
    Add({.uid = uid, .name = Account().name, .isMaster = true, .body = 4});
    On(337, [this](ServerSession& client, BodyReader& request) {
        if (request.U8() == 1) TakeOption(request);
        if (answersOption) client.Send(338, OptionBody());
    });
    On(332, [this](ServerSession& client, BodyReader&) {
        for (const Member& member : members) client.Send(314, Record(member));
    });
    On(318, [this, uid](ServerSession& client, BodyReader& request) {
        Self().isReady = request.U8() == 1;
        client.Send(319, BodyWriter().U32(uid).U8(Self().isReady ? 1 : 2));
    });
    On(363, [this, uid](ServerSession& client, BodyReader& request) {
        Self().team = request.U8();
        client.Send(364, BodyWriter().U32(uid).U8(Self().team));
    });
    On(398,
       [uid](ServerSession& client, BodyReader& request) { client.Send(399, BodyWriter().U8(request.U8()).U32(uid)); });
    On(335, [uid](ServerSession& client, BodyReader& request) {
        uint8_t kind = request.U8();
        client.Send(336, BodyWriter().U8(kind).U32(uid).Raw(request.Raw(request.Left())));
    });
    On(339, [this](ServerSession& client, BodyReader& request) {
        uint8_t command = request.U8();
        client.Send(340, BodyWriter().U8(command).U8(refusesSlotCommands ? 2 : 1).Raw(request.Raw(2)));
    });
    for (uint16_t onlyHeard : {320, 367, 408, 417, 442}) On(onlyHeard, [](ServerSession&, BodyReader&) {});
}

void ScriptedRoom::On(uint16_t type, Answer answer) {
    servers.Game.On(type, [answer](ServerSession& client, BodyReader request) {
        request.U64();
        answer(client, request);
    });
}

void ScriptedRoom::StartEntering() {
    Server::Inst()->m_RoomNum = 7;
    SceneManager::Inst()->LoadScene(SCENE::WAITINGROOM, true, false);
}

void ScriptedRoom::Enter() {
    StartEntering();
    if (!bench.StepUntil([] { return Waitingroom_State::Inst() && !SceneManager::Inst()->Loading(); }, 60))
        throw Error("The room was not built");
    Settle();
    bench.StepSeconds(1);  // the loading screen fades
}

void ScriptedRoom::Settle() {
    bench.Step(5);
    bench.StepUntil([] { return Users().IsLoadingComplete(); });
    bench.Step(5);
}

void ScriptedRoom::Send(uint16_t type, const BodyWriter& body) {
    servers.Tell(Account(), type, body);
    bench.Step(3);
}

void ScriptedRoom::Leave(uint32_t uid) {
    std::erase_if(members, [uid](const Member& member) { return member.uid == uid; });
    Send(311, BodyWriter().U32(uid));
}

std::vector<std::vector<uint8_t>> ScriptedRoom::Heard(uint16_t type) const {
    auto bodies = servers.Game.Received(type);
    for (auto& body : bodies) body.erase(body.begin(), body.begin() + sizeof(uint64_t));
    return bodies;
}

Waitingroom_State& ScriptedRoom::State() {
    return *Waitingroom_State::Inst();
}

UserInfo_Room& ScriptedRoom::Users() {
    return *UserInfo_Room::Inst();
}

void ScriptedRoom::TakeOption(BodyReader& request) {
    request.Raw(60 + 1);
    option.password = request.Text(20);
    for (uint32_t* field : {&option.premium, &option.mode, &option.stage, &option.song}) *field = request.U32();
    option.isRandomSong = request.U8() == 2;
}

BodyWriter ScriptedRoom::OptionBody() const {
    constexpr uint8_t OPEN = 4, CLOSED = 5;
    BodyWriter body;
    body.Text("Come and dance!", 60).U8(option.password.empty() ? 2 : 1).Text(option.password, 20);
    body.U32(option.premium).U32(option.mode).U32(option.stage).U32(option.song);
    body.U8(option.isRandomSong ? 2 : 1).U8(1).U8(1).U8(0).U8(0).U32(6);
    for (uint32_t slot = 0; slot < 6; ++slot) body.U8(option.closedSlots.contains(slot) ? CLOSED : OPEN);
    body.U32(8).Raw(std::vector(8, OPEN)).U32(1).U8(OPEN);
    return body.U32(8).Raw(std::vector<uint8_t>(8 * sizeof(uint32_t)));
}

BodyWriter ScriptedRoom::Record(const Member& member) const {
    FIGURE figure = FIGURE(member.body);
    int first = member.body * 1000 + 1;
    BodyWriter body;
    body.U32(member.uid).Text(member.name, 60).U8(uint8_t(FigureChar::GenderOf(figure))).U32(member.level);
    body.Bool(member.isMaster).U8(member.role).U32(member.slot).U8(member.team);
    body.U8(member.isReady ? 1 : 2)
        .U8(member.isDownloading ? 1 : 2)
        .U32(member.fam)
        .Text(member.fam ? "Stars" : "", 60);
    body.U32(1).I32(ItemManager::Item()->GetFigureID(figure));
    body.I32(first + 200)
        .I32(first + 100)
        .I32(member.tunic.value_or(first + 300))
        .I32(first + 400)
        .I32(first + 500)
        .I32(-1);
    body.U8(uint8_t(member.accessories.size()));
    for (int accessory : member.accessories) body.I32(accessory);
    return body.U8(0).U32(0).U32(0).U32(0).U32(0).U8(0).U32(1).U32(0).U32(0).Text("", 60);
}
