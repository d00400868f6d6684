/*
 * Splits the gauge's width by what each of the two has contributed and picks a sentence about who
 * does more. Both results come from the same two counts. The sentences are looked up by kind
 * first, then by the leader's percentage.
 */
#include "social/couple/couple_shares.h"

#include "app/app_records.h"
#include "core/texts/text_manager.h"
#include "data/tables/binary_data_reader.h"
#include "social/couple/couple_data.h"

// How the sentences are sorted: of two alike, or by who does more.
static int KindOfSentence(const CoupleData& couple, GENDER leader) {
    constexpr int ALIKE = 1, HIM = 2, HER = 3;
    if (couple.SenderGender == couple.ReceiverGender) return ALIKE;
    return leader == GENDER::MALE ? HIM : leader == GENDER::FEMALE ? HER : 0;
}

static std::optional<std::string> Sentence(int kind, int percent, const std::string& leader, const std::string& other) {
    constexpr int NAMES_THE_OTHER = 2;
    const auto kinds = BinaryDataReader::dicCoupleLoveTextTable.find(kind);
    if (kinds == BinaryDataReader::dicCoupleLoveTextTable.end()) return std::nullopt;
    auto sentence = kinds->second.get(percent);
    // Size tells how many names the text takes: 0 returns it unchanged, 1 fills in one name, and
    // more yields no sentence.
    if (!sentence || sentence->Size > 1) return std::nullopt;
    if (sentence->Size == 0) return sentence->Text;
    const std::string& name = sentence->Condition == NAMES_THE_OTHER ? other : leader;
    return FillText(sentence->Text, TextManager::CheckSpecialCharacter(name));
}

CoupleShares CoupleShares::Of(const CoupleData& couple) {
    uint64_t sent = couple.SenderContribute, received = couple.ReceiverContribute, all = sent + received;
    // With equal contributions the sender counts as the leader.
    bool leadsReceiver = sent < received;
    const std::string &leader = leadsReceiver ? couple.ReceiverName : couple.SenderName,
                      &other = leadsReceiver ? couple.SenderName : couple.ReceiverName;
    int kind = KindOfSentence(couple, leadsReceiver ? couple.ReceiverGender : couple.SenderGender);
    CoupleShares shares;
    if (couple.SenderGender == GENDER::FEMALE && couple.ReceiverGender == GENDER::MALE)
        std::swap(shares.senderSprite, shares.receiverSprite);
    // There is nothing to divide by, so the gauges keep their even halves and the sentence is the
    // one for 50 percent.
    if (all == 0) {
        shares.title = Sentence(kind, 50, leader, other);
        return shares;
    }
    // For contributions of 1 and 2, 410 / 3 gives 136, remainder 2, and 820 / 3 gives 273,
    // remainder 1. One unit is missing, and the sender's larger remainder wins it: 137 and 273.
    // The remainders add up to 0 or to all, so the gap is at most one.
    shares.sender = int(WIDTH * sent / all);
    shares.receiver = int(WIDTH * received / all);
    // The unit that both have lost goes to who has lost more of it.
    bool losesReceiver = WIDTH * sent % all < WIDTH * received % all;
    if (shares.sender + shares.receiver < WIDTH) ++(losesReceiver ? shares.receiver : shares.sender);
    int percent = int(100 * std::max(sent, received) / all);
    shares.title = Sentence(kind, percent, leader, other);
    return shares;
}
