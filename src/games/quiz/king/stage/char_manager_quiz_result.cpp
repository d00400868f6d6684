/*
 * Turns the outcome of a question or a chance card into what desks, avatars and sound show.
 * SettingResult is the way in: it works out whom a card reaches, takes over the new gold, and
 * hands on to ShowAnswers for a question to all or to ShowChance for one player's chance. Both
 * work through the remaining players and use each one's desk and avatar. The order of steps
 * matters, because the reach of a card depends on gold that the same call overwrites.
 */
#include "avatar/animation/char_ani.h"
#include "avatar/model/char_ctrl.h"
#include "avatar/model/player_info.h"
#include "avatar/model/user_info.h"
#include "core/rules/custom_function_texts.h"
#include "core/screens/error_popup.h"
#include "core/tables/table_manager.h"
#include "games/game_records.h"
#include "games/quiz/answer/quiz_right_answer_panel.h"
#include "games/quiz/king/chance_cards.h"
#include "games/quiz/king/ingame_manager_quiz.h"
#include "games/quiz/king/net_scenario_ingame_quiz.h"
#include "games/quiz/king/screen/ingame_quiz_ui.h"
#include "games/quiz/king/stage/char_manager_quiz.h"
#include "games/quiz/king/stage/quiz_table_ui.h"
#include "platform/device/chance.h"
#include "platform/device/text.h"

namespace {

void PlayOutcome(bool isSuccess) {
    if (Ref<InGameManager_Quiz> game = InGameManager_Quiz::instance())
        game->ingameUI->PlaySound(isSuccess ? "QZ_Result_Correct" : "QZ_Result_Wrong", false, false, true);
}

// As the bubble has it. Whoever has let the time run out is shown with an answer that is wrong.
std::string Shown(const std::string& own, const std::string& right, EQuizType type,
                  const QuizRightAnswerPanel& choices) {
    // With no answer in O/X, the opposite of the right one is shown: right "O" gives "X", anything
    // else gives "O".
    if (type == EQuizType::OX) return !own.empty() ? own : right == "O" ? "X" : "O";
    std::string plain = Text::Replace(own, "_", "");
    // In the other types an answer that was never given stays empty, and no choice is looked up
    // for it.
    if (type != EQuizType::OBJECTIVE || plain.empty()) return plain;
    // Underscores are taken out of both texts before they are compared with the choices; the
    // bubble then gets the label of the choice instead of its words.
    return CustomFunction::GetQuizIndexToString(choices.GetObjectiveIndex(Text::Replace(right, "_", ""), plain));
}

}  // namespace

void CharManager_Quiz::SettingResult(QuizAnswerData result, EQuizType type, uint32_t chanceID, bool isChanceSuccess,
                                     const QuizRightAnswerPanel& choices) {
    SettingTableHide();
    std::shared_ptr<QUIZ_CHANCE_DATA> card;
    std::vector<uint32_t> reached;
    // A chance may come with chanceID 0. Then `card` stays null and `reached` empty, and
    // ShowChance has to cope with both.
    if (result.chanceUID != 0 && chanceID != 0) {
        card = TableManager::m_QuizChanceTable.get(int(chanceID));
        if (!card) return ErrorPopup::Popup(fmt::format("SettingResult QuizChanceTable Not ID : {}", chanceID));
        // By the gold that they had before it.
        reached = FindChanceInclusionUser(*card, result.chanceUID, isChanceSuccess || !card->isQuestion);
    }
    // The loops below, here and in ShowAnswers and ShowChance, use what GetCharacterData returns
    // without a check, so whoever has left must be out of the list first.
    std::erase_if(result.userDatas, [this](const QuizUserData& user) { return !GetCharacterData(user.UID); });
    for (const QuizUserData& user : result.userDatas) {
        Player player = GetCharacterData(user.UID);
        player->amountGold = user.amountGold;
        player->tableUI->SetAccumulateScore(user.amountGold);
    }
    // chanceUID alone decides, not the card, so a chance without a card also goes to ShowChance.
    if (result.chanceUID == 0)
        ShowAnswers(result, type, choices);
    else
        ShowChance(result, type, card.get(), reached, choices);
    // Comes last, so that the next card finds its leaders and its last ones by the gold of this
    // result.
    SortByGold();
}

// ---- A question to all

void CharManager_Quiz::ShowAnswers(const QuizAnswerData& result, EQuizType type, const QuizRightAnswerPanel& choices) {
    for (const QuizUserData& user : result.userDatas) {
        const CharData& player = *GetCharacterData(user.UID);
        // Rank counts from 1 for right answers; anything lower is a wrong one.
        bool isRight = user.rank >= 1;
        player.tableUI->RightanswerShow(user.UID, type, Shown(user.rightAnswer, result.answer, type, choices), isRight,
                                        false);
        player.tableUI->SetResult(user.rank, user.increaseGold);
        ResultEmotion(player, isRight);
        if (player.userInfo->IsPlayer()) PlayOutcome(isRight);
    }
}

void CharManager_Quiz::ResultEmotion(const CharData& player, bool isSuccess) const {
    player.charCtrl->m_AniCtrl->PlayEmotion((isSuccess ? "Success" : "Fail") +
                                            std::to_string(Chance::Cosmetic().Int(2, 4)));
}

// ---- A chance

std::vector<uint32_t> CharManager_Quiz::FindChanceInclusionUser(const QUIZ_CHANCE_DATA& card, uint32_t chanceUID,
                                                                bool isSuccess) const {
    // These values are matched against the Target column of the card table, so they can't be
    // renumbered here alone.
    enum Target { LEADERS = 1, LAST, ALL };
    std::vector<uint32_t> reached;
    // Ties count on both ends. With gold 500, 500, 200 and 100, LEADERS reaches both players with
    // 500 and LAST the one with 100; if all have the same, either target reaches everybody.
    for (const Player& player : scoreSort) {
        bool leads = player->amountGold == scoreSort.front()->amountGold;
        bool isLast = player->amountGold == scoreSort.back()->amountGold;
        bool isMeant = card.Target == ALL || (card.Target == LEADERS && leads) || (card.Target == LAST && isLast);
        if (isSuccess && isMeant) reached.push_back(player->userInfo->m_UID);
    }
    // The taker belongs to it in any case, and once only. Without success the taker is the only
    // one.
    if (!std::ranges::count(reached, chanceUID)) reached.push_back(chanceUID);
    return reached;
}

// It moves gold between players. Who gains or loses hears that; all others hear how the card has ended.
void CharManager_Quiz::ShowChance(const QuizAnswerData& result, EQuizType type, const QUIZ_CHANCE_DATA* card,
                                  const std::vector<uint32_t>& reached, const QuizRightAnswerPanel& choices) {
    // The taker may have left and so be missing from the list; the answer then counts as not
    // right.
    auto taker = std::ranges::find(result.userDatas, result.chanceUID, &QuizUserData::UID);
    bool isRight = taker != result.userDatas.end() && taker->rank >= 1;
    bool isSuccess = card && card->isQuestion && isRight;
    Player takerAtTable = GetCharacterData(result.chanceUID);
    std::string icon = card ? card->IconName : ChanceCards::BLANK_ICON;
    // Cuts the last underscore and what follows: "a_b_3" becomes "a_b". A name without an
    // underscore stays whole, as rfind then returns npos.
    if (card && card->Type == ChanceCards::GOLD) icon = icon.substr(0, icon.rfind('_'));

    bool hasHeardOwn = false;
    for (const QuizUserData& user : result.userDatas) {
        const CharData& player = *GetCharacterData(user.UID);
        bool isTaker = user.UID == result.chanceUID;
        if (isTaker && type != EQuizType::NONE)
            player.tableUI->RightanswerShow(user.UID, type, Shown(user.rightAnswer, result.answer, type, choices),
                                            isRight, true);
        // A change of gold counts as being reached too, whatever the target of the card says.
        bool isReached = std::ranges::count(reached, user.UID) > 0 || user.increaseGold != 0;
        // With a card, every desk it reaches shows the icon; without one, only the taker's desk
        // shows the blank icon. An icon name that isn't empty also lets SetResult skip its wait
        // for the second of a team.
        if (card ? isReached : isTaker) player.tableUI->SetResult(0, user.increaseGold, icon);
        // True for the taker too, and for nobody once the taker has left.
        bool isMate = takerAtTable && player.tableUI == takerAtTable->tableUI;
        // Gold decides first: a team mate who gains or loses reacts to that, and only one whose
        // gold stays the same reacts to the card. The taker always reacts to the card.
        if (!isTaker && user.increaseGold != 0) {
            ResultEmotion(player, user.increaseGold > 0);
            if (!player.userInfo->IsPlayer()) continue;
            PlayOutcome(user.increaseGold > 0);
            hasHeardOwn = true;
        } else if (isMate) {
            ResultEmotion(player, isSuccess);
        }
    }
    // Keeps it to one sound: whoever has heard their own gain or loss doesn't hear the card's end
    // as well.
    if (!hasHeardOwn) PlayOutcome(isSuccess);
}
