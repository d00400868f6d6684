/*
 * Builds the stage of a quiz with its desks and players, and then moves, lights and ranks them.
 * Init creates floor and spotlight and starts Build, a routine that seats the players one by one
 * and clears Loading when desks and avatars are there. A player's shared record lies both in
 * m_CharData, by slot, and in scoreSort, by rank; calls with a uid search the latter. Team mates
 * share one table, so work on tables goes through Tables(), which names each once. Ranks hold as
 * of the last SortByGold.
 */
#include "games/quiz/king/stage/char_manager_quiz.h"

#include "app/game_define.h"
#include "avatar/animation/char_ani.h"
#include "avatar/model/char_ctrl.h"
#include "avatar/model/char_info.h"
#include "avatar/model/player_info.h"
#include "avatar/model/user_info.h"
#include "avatar/render/layers.h"
#include "avatar/tags/char_name_tag.h"
#include "avatar/wardrobe/quiz_desk_model.h"
#include "core/rules/custom_function_looks.h"
#include "core/rules/game_mode.h"
#include "data/catalogue/item_records.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "events/event_hub.h"
#include "games/common/player_emotes.h"
#include "games/quiz/king/stage/quiz_character.h"
#include "games/quiz/king/stage/quiz_spotlight_ctrl.h"
#include "games/quiz/king/stage/quiz_table_ui.h"
#include "platform/device/chance.h"
#include "platform/scene/scene.h"
#include "platform/template/templates.h"
#include "play/net/net_scenario_ingame.h"

REFLECT(CharManager_Quiz, EmotingCast)

// ---- The seed. The master's may come while this client still loads its screens.

void CharManager_Quiz::OnStart() {
    if (Ref<NetScenario_Ingame> net = Object().Get<NetScenario_Ingame>())
        net->TakeSeeds({this, &CharManager_Quiz::TakeSeed});
}

void CharManager_Quiz::TakeSeed(int seed) {
    // Kept before SeedComes runs, so that whatever it sets off already finds the seed.
    m_seed = seed;
    SeedComes(seed);
}

void CharManager_Quiz::OnDestroy() {
    // Tables() gives a team's shared table once, so no frame is destroyed twice.
    for (Ref<QuizTableUI> table : Tables()) Scene::Destroy(table->Frame());
    Scene::Destroy(m_tfFloor);
    // Without a call of Init there is no spotlight yet.
    if (quizSpotlightCtrl) Scene::Destroy(quizSpotlightCtrl->Object());
    EmotingCast::OnDestroy();
}

// ---- Building

static bool IsTeamQuiz(GAMEMODE mode) {
    return mode == GAMEMODE::QUIZ_TEAM;
}

static std::optional<int> WornTable(const UserInfo& user, ACCESSORY_TYPE type) {
    // The first worn item of the type wins, and ids without a record are passed over.
    for (int id : user.m_FigureChar.m_AccList) {
        const AccessoryInfo* item = ItemManager::Item()->GetAccItem(id);
        if (item && item->Type == type) return id;
    }
    return std::nullopt;
}

// A team has one table: the one that isn't plain, or of two such ones that of the cleverer member.
int CharManager_Quiz::GetTeamTableID(const UserInfo& first, const UserInfo* second) {
    constexpr int DEFAULT = GameDefine::QuizTeabTable_DefaultID;
    // Two ids count as plain, the default and the one after it.
    auto isPlain = [](int id) { return id == DEFAULT || id == DEFAULT + 1; };
    int own = WornTable(first, ACCESSORY_TYPE::TeamTable).value_or(DEFAULT);
    std::optional<int> others = second ? WornTable(*second, ACCESSORY_TYPE::TeamTable) : std::nullopt;
    // The mate has nothing special to offer, so the first member's table decides. If that is plain
    // too, the result is DEFAULT, even for a worn DEFAULT + 1.
    if (!others || isPlain(*others)) return isPlain(own) ? DEFAULT : own;
    if (isPlain(own)) return *others;
    // Both are special here. An IQ of 90 against 120 takes the mate's table; equal ones keep the
    // first member's.
    return first.IQ < second->IQ ? *others : own;
}

GameCast::Users CharManager_Quiz::InOrderOfSeats() const {
    // Build looks for a mate only in the next place of this list, so members of a team have to
    // stand side by side. Sorting by team and then by slot sees to that.
    Users players = Info();
    if (IsTeamQuiz(m_Mode))
        std::ranges::stable_sort(players, {},
                                 [](const User& user) { return std::pair(user->m_Team, user->m_SlotNum); });
    return players;
}

void CharManager_Quiz::Init(std::shared_ptr<Atlas> atlas) {
    // Three players get the floor ending in 5, four the one ending in 6. A team quiz goes by size
    // instead: up to four players the small floor, from five the large one.
    std::string floor = startUserCount() % 2 ? "M_S_Dummy_QZ_5" : "M_S_Dummy_QZ_6";
    if (IsTeamQuiz(m_Mode)) floor = startUserCount() < 5 ? "M_S_Dummy_TQ_4" : "M_S_Dummy_TQ_6";
    m_tfFloor = Templates::Create("Quiz/" + floor);
    quizSpotlightCtrl = Templates::Create("Quiz/QuizSpotligth")->Get<QuizSpotlightCtrl>();
    // The floor must exist by now, since Build reads the seats from its children. Build may go on
    // after Init has returned; Loading tells when it is done.
    Build(atlas);
}

Routine CharManager_Quiz::Build(std::shared_ptr<Atlas> atlas) {
    // In a team quiz the floor's children are of two kinds: those with "Char" in their name are
    // seats, the others places for tables. Otherwise each child is a seat, and the desk goes there
    // too.
    std::vector<Ref<SceneObject>> seats, places;
    for (Ref<SceneObject> child : m_tfFloor->Children())
        (IsTeamQuiz(m_Mode) && child->Name().find("Char") == std::string::npos ? places : seats).push_back(child);

    Users players = InOrderOfSeats();
    std::map<TEAM, Ref<QuizTableUI>> tablesOfTeams;
    // Players beyond the number of seats get neither avatar nor record.
    for (size_t i = 0; i < std::min(players.size(), seats.size()); ++i) {
        User user = players[i];
        Ref<QuizTableUI> table;
        if (!IsTeamQuiz(m_Mode)) {
            int desk = WornTable(*user, ACCESSORY_TYPE::Table).value_or(GameDefine::QuizTable_DefaultID);
            table = MakeTable(*seats[i], desk, atlas);
        } else if (table = tablesOfTeams[user->m_Team]; !table) {
            // A team's table is made when its first member comes up, so the mate's wish has to be
            // looked up ahead.
            bool hasMate = i + 1 < players.size() && players[i + 1]->m_Team == user->m_Team;
            int desk = GetTeamTableID(*user, hasMate ? players[i + 1].get() : nullptr);
            // The lookup above has already added this team to the map. The first team thus finds a
            // size of 1 and takes place 0, the second takes place 1, and teams beyond the last
            // place share that one.
            size_t place = std::min(tablesOfTeams.size(), places.size()) - 1;
            table = tablesOfTeams[user->m_Team] = MakeTable(*places.at(place), desk, atlas);
        }
        AddChar(user, *seats[i], *table);
        Ref<QuizDeskModel> desk = table->Frame()->Get<QuizDeskModel>();
        // The next player waits for this desk. A desk that is gone meanwhile ends the wait as
        // well.
        co_await Until([desk] { return !desk || !desk->IsLoading(); });
    }
    int place = 0;
    // Positions count from 1.
    for (const auto& [slot, player] : m_CharData) player->charInfo->PosIndex = ++place;
    // A copy, because Forget may take a player out of scoreSort while this routine waits.
    for (Player player : std::vector(scoreSort)) {
        Ref<CharInfo> looks = player->charInfo;
        co_await Until([looks] { return !looks || !looks->NowLoading(); });
    }
    Loading = false;
}

// A frame lies on its back, and the desk stands in it.
QuizTableUI& CharManager_Quiz::MakeTable(const SceneObject& place, int desk, std::shared_ptr<Atlas> atlas) {
    Ref<SceneObject> frame = Templates::Create("Quiz/Table_Frame");
    Ref<QuizTableUI> table = frame->GetInChildren<QuizTableUI>(true);
    table->Initialize(frame, atlas);
    frame->SetPosition(place.Position());
    // Only the heading is taken from the place. Multiplied from the left, it turns the frame about
    // the upright axis and keeps the template's lying pose.
    frame->SetRotation(FromEuler({0, place.Euler().y, 0}) * frame->Rotation());
    table->SetPosition();
    QuizDeskModel& model = frame->Add<QuizDeskModel>();
    // An id without a record loads no model, but the table itself is still made.
    if (const AccessoryInfo* item = ItemManager::Item()->GetAccItem(desk)) model.Load(*item);
    return *table;
}

void CharManager_Quiz::AddChar(User user, const SceneObject& place, QuizTableUI& table) {
    auto player = std::make_shared<CharData>();
    player->userInfo = user;
    player->slotNum = user->m_SlotNum;
    player->tableUI = table;
    player->charObj = Scene::Create(user->NickName());
    SceneObject& avatar = Scene::Create("Character", player->charObj);
    player->charInfo = Dress(avatar, *user, user->m_SlotNum);
    player->charCtrl = avatar.Get<CharCtrl>();
    m_CharDic[user->m_SlotNum] = player->charObj;
    m_CharInfo[user->m_SlotNum] = player->charInfo;
    player->character = player->charObj->Add<QuizCharacter>();
    // The character gets the record after avatar, table and controller have been entered in it.
    player->character->SetData(player);
    m_CharData[user->m_SlotNum] = player;
    // Until the first SortByGold this is the order of seating.
    scoreSort.push_back(player);

    table.AddLinkCharacter(user->m_UID, *player->charObj);
    // Kids are raised by a stool's height, others stand on the floor.
    float stool = CustomFunction::IsKid(user->m_FigureChar.m_Figure) ? GameDefine::QuizTableKidHeight : 0;
    player->charObj->SetPosition(place.Position() + glm::vec3(0, stool, 0));
    player->charObj->SetRotation(place.Rotation());
    // From here on the player belongs to the frame, so moving the frame or changing its layer in
    // depth takes the player along.
    player->charObj->SetParent(table.Frame());
}

// ---- Players

CharManager_Quiz::Player CharManager_Quiz::GetCharacterData(uint32_t uid) const {
    // An unknown uid gives null, which callers have to check.
    auto found = std::ranges::find(scoreSort, uid, [](const Player& player) { return player->userInfo->m_UID; });
    return found == scoreSort.end() ? nullptr : *found;
}

CharManager_Quiz::Player CharManager_Quiz::GetRank(int rank) const {
    // Ranks count from 1; one outside the list gives null.
    return rank >= 1 && rank <= int(scoreSort.size()) ? scoreSort[size_t(rank - 1)] : nullptr;
}

std::vector<CharManager_Quiz::Player> CharManager_Quiz::Chosen(uint32_t uid) const {
    // 0 stands for everybody. An unknown uid gives an empty list, so the callers' loops do
    // nothing.
    if (uid == 0) return scoreSort;
    Player player = GetCharacterData(uid);
    return player ? std::vector{player} : std::vector<Player>();
}

std::vector<Ref<QuizTableUI>> CharManager_Quiz::Tables() const {
    std::vector<Ref<QuizTableUI>> tables;
    // The tables come in the order of scoreSort, the leader's first.
    for (const Player& player : scoreSort)
        if (player->tableUI && !std::ranges::count(tables, player->tableUI)) tables.push_back(player->tableUI);
    return tables;
}

void CharManager_Quiz::OnUserLeaves(const UserInfo& user) {
    // This clears the player's place at the table only; the records go in Forget.
    if (Player player = GetCharacterData(user.m_UID); player && player->tableUI)
        player->tableUI->RemoveCharacter(user.m_UID);
}

void CharManager_Quiz::Forget(int slot) {
    GameCast::Forget(slot);
    // scoreSort comes first, because the record to remove is looked up in m_CharData, which loses
    // it in the next line.
    std::erase(scoreSort, m_CharData.get(slot));
    m_CharData.erase(slot);
}

// ---- A question

void CharManager_Quiz::SettingTableHide() {
    for (Ref<QuizTableUI> table : Tables()) table->Hide();
}

void CharManager_Quiz::SettingSetOrder(uint32_t uid, int order) {
    if (Player player = GetCharacterData(uid)) player->tableUI->SetOrder(order);
}

void CharManager_Quiz::SettingChance(uint32_t uid) {
    if (Player player = GetCharacterData(uid)) player->tableUI->SetChance();
}

void CharManager_Quiz::SortByGold() {
    // The richest come first, and equal gold goes by the lower slot: 300 in slot 2, 500 in slot 4
    // and 300 in slot 1 become slots 4, 1, 2. Gold is widened to a signed type before it is
    // negated, so that the minus can't wrap.
    std::ranges::sort(scoreSort, {},
                      [](const Player& player) { return std::pair(-int64_t(player->amountGold), player->slotNum); });
    // With a single player or no gold at all nobody leads, and the lights stay as they are.
    if (scoreSort.size() < 2 || scoreSort[0]->amountGold == 0) return;
    for (Ref<QuizTableUI> table : Tables()) {
        auto leads = [&](const Player& player) {
            return player->tableUI == table && player->amountGold == scoreSort[0]->amountGold;
        };
        // Everyone level with the top counts as leading: 500, 500 and 300 at three desks light two
        // of them. A team's table is lit if one member is level.
        table->FirstLight(std::ranges::any_of(scoreSort, leads));
    }
}

// ---- Light

static void SetLayer(Ref<QuizTableUI> table, const char* layer) {
    if (table && table->Frame()) table->Frame()->SetLayerDeep(Layers::Index(layer));
}

Ref<SceneObject> CharManager_Quiz::SetChanceFocusUser(uint32_t uid, bool isChance) {
    Player player = GetCharacterData(uid);
    // The light goes out at the end of a chance, and also when the uid is unknown.
    if (!isChance || !player) quizSpotlightCtrl->HideSpotlight();
    if (!player) return nullptr;
    // "Default" takes back what the chance had set, so a call with true wants one with false for
    // the same uid.
    SetLayer(player->tableUI, isChance ? "TargetCamera" : "Default");
    if (isChance) quizSpotlightCtrl->ShowSpotlight(*player->charObj);
    return player->charObj;
}

void CharManager_Quiz::SettingDefaultCharacterAll() {
    for (Ref<QuizTableUI> table : Tables()) {
        SetLayer(table, "Default");
        table->Hide();
    }
    HideNameTags(false);
    quizSpotlightCtrl->HideSpotlight();
}

void CharManager_Quiz::HideNameTag(const CharData& player, bool isHidden) const {
    Ref<CharNameTag> tag = player.charObj ? player.charObj->GetInChildren<CharNameTag>(true) : nullptr;
    if (tag) tag->Hide(isHidden);
}

void CharManager_Quiz::HideNameTags(bool isHidden) const {
    for (const Player& player : scoreSort) HideNameTag(*player, isHidden);
}

// The others of a team stand at the same table.
void CharManager_Quiz::FirstUserCenterFocusUser(bool isWinner) {
    Player leader = GetRank(1);
    if (!leader) return;
    Ref<QuizTableUI> first = leader->tableUI;
    // A table that isn't the leader's is hidden as a whole, and ReturnUser shows it again.
    for (Ref<QuizTableUI> table : Tables())
        if (table != first) table->ObjectHide();
    first->Frame()->SetPosition(glm::vec3(0));
    // The frame lies on its back, so it needs the -90 degrees to keep the desk upright in the
    // middle.
    first->Frame()->SetLocalEuler({-90, -180, 0});
    quizSpotlightCtrl->ShowSpotlight(*first->Frame());
    SetLayer(first, "TargetCamera");
    for (const Player& player : scoreSort)
        if (player->tableUI == first) player->charCtrl->m_AniCtrl->PlayEmotion("Fun");
    if (isWinner) first->SetWinner();
}

void CharManager_Quiz::ReturnUser() {
    for (Ref<QuizTableUI> table : Tables()) {
        SetLayer(table, "Default");
        table->ObjectShow();
    }
    quizSpotlightCtrl->HideSpotlight();
}

// ---- Motions

void CharManager_Quiz::SetEmotionEnable(bool isEnable, uint32_t uid) {
    for (const Player& player : Chosen(uid)) player->character->SetEmotionActive(isEnable);
}

void CharManager_Quiz::SetStandAnimation(uint32_t uid, EStandType type, bool isImmediately) {
    for (const Player& player : Chosen(uid)) {
        Ref<CharAni> motions = player->charCtrl->m_AniCtrl;
        // The flag chooses between two calls of the animation, the immediate one and the usual
        // one.
        isImmediately ? motions->SetImmediatelyStandAnimation(type) : motions->SetStandAnimation(type);
    }
}

void CharManager_Quiz::PlayerEmotion(const std::string& key, uint32_t uid) {
    for (const Player& player : Chosen(uid)) player->charCtrl->m_AniCtrl->PlayEmotion(key);
}

void CharManager_Quiz::Emotion(int emotionID, uint32_t playUser, uint32_t targetUser) {
    // An emote aimed at oneself is played without a target, and so is one whose target isn't
    // found.
    if (Player player = GetCharacterData(playUser))
        player->character->PlayEmotion(emotionID, targetUser == playUser ? nullptr : GetCharacterData(targetUser));
}
