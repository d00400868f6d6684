/*
 * Turns touches into picks for the server, and the server's answers into open or closed balloons.
 * Pick gathers two places in m_list_selectCardPos and sends them; Open notes the revealed cards in
 * m_list_selectCard; ShowPair plays the verdict and clears both lists. Reconcile brings the cards
 * in line with the full board and rebuilds the list of closed ones. A card's index in m_infoCard
 * is its number on the wire.
 */
#include "games/board/zoo/zoo_card_manager.h"

#include "games/board/zoo/in_game_manager_zoo.h"
#include "games/board/zoo/zoo_card.h"
#include "games/board/zoo/zoo_channel.h"

REFLECT(ZOO_CardManager, Component, FIELDS(m_clickLock))

ZOO_CardManager& ZOO_CardManager::Of(const Component& card) {
    return *card.Object().GetInParents<ZOO_CardManager>();
}

void ZOO_CardManager::OnCreate() {
    for (Ref<ZOO_CardInfo> card : Object().GetAllInChildren<ZOO_CardInfo>(true)) {
        // Count() is read before the card is added, so the first gets 0.
        m_list_currectCards.push_back(Count());
        m_infoCard.push_back(card);
    }
    Lock(true);
}

void ZOO_CardManager::Lock(bool isLocked) {
    m_clickLock->SetActive(isLocked);
}

bool ZOO_CardManager::IsLocked() const {
    return m_clickLock->IsActive();
}

// ---- The player's picks

void ZOO_CardManager::Pick(ZOO_CardInfo& card, bool isAutomatic) {
    constexpr size_t PAIR = 2;
    Ref<InGameManager_Zoo> game = InGameManager_Zoo::Inst();
    if (!game || !game->MayPick() || card.IsFlipping() || PickedCards() >= PAIR) return;
    // The clock may pick while touches are locked, but not past the checks above.
    if (!isAutomatic && IsLocked()) return;
    auto place = std::ranges::find_if(m_infoCard, [&](Ref<ZOO_CardInfo> other) { return &*other == &card; });
    // Marked before the server answers, so a second touch on the same card can't pair it with
    // itself.
    card.SetFlipping();
    m_list_selectCardPos.push_back(int(place - m_infoCard.begin()));
    game->Channel().PickOne(m_list_selectCardPos.back());
    if (PickedCards() < PAIR) return;
    Lock(true);
    // Emptied before the calls below, so PickedCards is 0 again when the game hears of the pair.
    // Cards 3 and 7 send one message for 3, one for 7, then one for both.
    std::vector<int> pair = std::exchange(m_list_selectCardPos, {});
    game->Channel().PickPair(pair[0], pair[1]);
    game->OnPairPicked();
}

void ZOO_CardManager::PickByClock(int card) {
    if (Has(card)) Pick(Card(card), true);
}

std::vector<int> ZOO_CardManager::ClosedCards() const {
    return m_list_currectCards;
}

// A turn that has passed leaves nothing behind: neither picks that were never sent, nor cards that nobody judges.
void ZOO_CardManager::ForgetPicks() {
    m_list_selectCardPos.clear();
    m_list_selectCard.clear();
}

// ---- What the server says

void ZOO_CardManager::Open(int card, int animal) {
    if (!Has(card)) return;
    Card(card).Open(animal);
    m_list_selectCard.push_back(card);
}

void ZOO_CardManager::ShowPair(const RecvData_Zoo& pair, bool isMatch) {
    constexpr float TIME_TO_SEE = 0.6f;
    for (int card : {pair.cardPos_1, pair.cardPos_2}) {
        if (!Has(card)) continue;
        if (isMatch)
            Card(card).FadeAura();
        else if (Card(card).IsFlipping())
            Card(card).Close(OpenedCards() > 1 ? TIME_TO_SEE : 0);
    }
    // After the loop, since the pause above depends on how many cards were opened.
    ForgetPicks();
}

void ZOO_CardManager::Reconcile(const RecvData_Zoo& answer, bool isAnimated) {
    m_list_currectCards.clear();
    for (int place = 0; place < Count(); ++place) {
        // Places beyond the end of the sent board count as closed.
        int animal = place < int(answer.infoCards.size()) ? answer.infoCards[size_t(place)] : 0;
        if (animal == 0) m_list_currectCards.push_back(place);
        bool isOfPair = place == answer.cardPos_1 || place == answer.cardPos_2;
        if (isAnimated && isOfPair && !answer.IsSkippedTurn()) continue;
        ZOO_CardInfo& card = Card(place);
        if (animal != 0) {
            // A card already open, or still opening, is left alone so its animation isn't cut.
            if (!card.IsFlipping() || !card.HidesBalloon()) card.ShowOpen(animal);
        } else if (card.IsFlipping() || card.HidesBalloon()) {
            // A picked card whose balloon hasn't burst has nothing to animate and is just
            // released.
            if (isAnimated && card.HidesBalloon())
                card.Close(0);
            else
                card.ShowClosed();
        }
    }
}
