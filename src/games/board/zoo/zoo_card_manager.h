#pragma once
#include "games/board/zoo/zoo_card.h"

class ZooChannel;
struct RecvData_Zoo;

// The board of balloons. It knows which of them may be picked, and keeps them as the server says.
class ZOO_CardManager : public Component {
    COMPONENT(ZOO_CardManager)
public:
    static ZOO_CardManager& Of(const Component& card);
    void OnCreate() override;

    // A card of the player's pair, by a touch or by the clock. What can't be picked now is ignored.
    void Pick(ZOO_CardInfo& card, bool isAutomatic);
    size_t PickedCards() const { return m_list_selectCardPos.size(); }  // of a pair that isn't complete
    std::vector<int> ClosedCards() const;                               // by the server's last word
    void PickByClock(int card);

    // What the server says.
    void Open(int card, int animal);
    void ShowPair(const RecvData_Zoo& pair, bool isMatch);
    void Reconcile(const RecvData_Zoo& answer, bool isAnimated);  // without the answer's own pair, if that was played
    size_t OpenedCards() const { return m_list_selectCard.size(); }  // that wait for their judgement
    void ForgetPicks();

    void Lock(bool isLocked);
    bool IsLocked() const;
    ZOO_CardInfo& Card(int index) const { return *m_infoCard.at(size_t(index)); }
    int Count() const { return int(m_infoCard.size()); }

private:
    bool Has(int card) const { return card >= 0 && card < Count(); }

    std::vector<Ref<ZOO_CardInfo>> m_infoCard;
    std::vector<int> m_list_selectCard, m_list_selectCardPos;
    std::vector<int> m_list_currectCards;
    Ref<SceneObject> m_clickLock;
};
