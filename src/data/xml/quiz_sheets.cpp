/*
 * Reads the quiz, tower and board game sheets into tables keyed by the ID in the row, or by two
 * keys for the quiz money. The readers with a single key hand ReadKeyed a function that fills one
 * record from one row; the one with two keys loops over the sheet itself. Three board games share
 * a single column layout through ReadBoardMoney.
 */
#include "core/rules/game_mode.h"
#include "data/xml/sheet.h"
#include "data/xml/xml_io.h"
#include "games/game_records.h"
#include "platform/device/text.h"

namespace {

// The sheet's word "GMoney" stands for Beat. No fallback is passed for other words.
DiceGoodsType GoodsType(std::string_view text) {
    return FromWord<DiceGoodsType>(text, {{"Gold", DiceGoodsType::Gold}, {"GMoney", DiceGoodsType::Beat}});
}

// Money has to derive from BOARD_MONEY_DATA: the key and the columns are those of the base, while
// the table holds the derived records. Tiers is filled in column order, so Tiers[0] is Tier1.
template <class Money>
XmlIO::Table<int, Money> ReadBoardMoney(std::string_view xml) {
    return ReadKeyed<Money>(xml, &BOARD_MONEY_DATA::ID, [](SheetRow& row, BOARD_MONEY_DATA& money) {
        row("UID", money.ID)("UserCount", money.UserCount);
        for (const char* tier : {"Tier1", "Tier2", "Tier3", "Tier4", "Tier5"})
            money.Tiers.push_back(row.Get<int>(tier));
        row("byPriceType", money.goodsType, GoodsType)("iPrices", money.minimumMoney);
    });
}

}  // namespace

XmlIO::Table<int, IQTOERINFO> XmlIO::ReadIQTowerTable(Xml xml) {
    return ReadKeyed<IQTOERINFO>(
        xml, &IQTOERINFO::ID,
        [](SheetRow& row, IQTOERINFO& stage) {
            // Must exist before the cells below are written through it.
            stage.StageInfo = std::make_shared<ABInfo>();
            row("ID", stage.ID)("AssetName", stage.StageInfo->AssetName, ChangeSpecial);
            row("Version", stage.StageInfo->Version)("Path", stage.StageInfo->Path, ChangeSpecial);
        },
        "IQTower");
}

XmlIO::Table<int, QUIZDATA> XmlIO::ReadQuizTable(Xml xml) {
    return ReadKeyed<QUIZDATA>(xml, &QUIZDATA::ID, [](SheetRow& row, QUIZDATA& quiz) {
        row("quiz_id", quiz.ID)("quiz_type", quiz.Type)("quiz_category", quiz.category)("question", quiz.Question);
        // Split at commas, so a single wrong answer can't contain one.
        row("wrong_answer", quiz.Wrongs, [](const std::string& text) { return Text::Split(text, ','); });
        row("difficulty", quiz.Difficulty)("Examiner", quiz.Examiner);
        // An image needs all three cells. If one isn't filled, Image is left alone and the quiz is
        // kept without an error.
        if (row.IsFilled("Version") && row.IsFilled("AssetName") && row.IsFilled("Path")) quiz.Image = ReadABInfo(row);
    });
}

XmlIO::Table<int, IQTOWER_REWARD_DATA> XmlIO::ReadIQTowerRewardTable(Xml xml) {
    return ReadKeyed<IQTOWER_REWARD_DATA>(xml, &IQTOWER_REWARD_DATA::ID, [](SheetRow& row, IQTOWER_REWARD_DATA& floor) {
        row("uid", floor.ID)("iq", floor.IQ)("point_gold", floor.Gold);
    });
}

XmlIO::Table<int, QUIZ_CHANCE_DATA> XmlIO::ReadQuizChanceTable(Xml xml) {
    return ReadKeyed<QUIZ_CHANCE_DATA>(xml, &QUIZ_CHANCE_DATA::ID, [](SheetRow& row, QUIZ_CHANCE_DATA& card) {
        row("uid", card.ID)("type", card.Type)("target", card.Target)("title", card.Title);
        row("strFileName", card.Content)("strDesc", card.IconName);
        // Only 1 counts as a question; another whole number gives false.
        card.isQuestion = row.Get<int>("question") == 1;
    });
}

XmlIO::Table<int, QUIZ_REWARD_DATA> XmlIO::ReadQuizRewardTable(Xml xml) {
    return ReadKeyed<QUIZ_REWARD_DATA>(xml, &QUIZ_REWARD_DATA::ID, [](SheetRow& row, QUIZ_REWARD_DATA& reward) {
        row("uid", reward.ID)("player", reward.Player)("quiz_difficulty", reward.Difficulty);
        // Rewards follows the order of these names, so Rewards[0] is rank1.
        for (const char* rank : {"rank1", "rank2", "rank3", "rank4", "rank5", "rank6"})
            reward.Rewards.push_back(row.Get<int>(rank));
    });
}

OrderedMap<GAMEMODE, XmlIO::Table<DiceGoodsType, QUIZ_MONEY_DATA>> XmlIO::ReadQuizMoneyTable(Xml xml) {
    OrderedMap<GAMEMODE, Table<DiceGoodsType, QUIZ_MONEY_DATA>> table;
    for (SheetRow row : Sheet(xml)) {
        auto money = std::make_shared<QUIZ_MONEY_DATA>();
        row("GameMode", money->GameMode)("byPriceType", money->goodsType, GoodsType)("iPrices", money->minimumMoney);
        // Grouped by game mode, then by currency, so both cells have to be read before this line.
        row.Add(table[money->GameMode], money->goodsType, money);
    }
    return table;
}

XmlIO::Table<int, YUTGAME_MONEY_DATA> XmlIO::ReadYutgameMoneyTable(Xml xml) {
    return ReadBoardMoney<YUTGAME_MONEY_DATA>(xml);
}

XmlIO::Table<int, DICEOFFATE_MONEY_DATA> XmlIO::ReadDiceOfFateMoneyTable(Xml xml) {
    return ReadBoardMoney<DICEOFFATE_MONEY_DATA>(xml);
}

XmlIO::Table<int, ZOO_MONEY_DATA> XmlIO::ReadZooMoneyTable(Xml xml) {
    return ReadBoardMoney<ZOO_MONEY_DATA>(xml);
}
