#pragma once
#include "platform/scene/component.h"

// One size of piece. Ids go from 1, the smallest.
struct SuikaSettingData {
    static constexpr size_t STAGES = 11;

    int Id = 0;
    std::string Name;
    std::array<int, STAGES> listCreatePercent{};  // to be drawn next, by how far the player has got
    int resourceId = 0;
    std::string resourceName;  // of the template that draws it
    float size = 0;            // across, in interface units
    float radius = 0;
    float downforce = 0;
    bool isRotation = false;
    float mass = 0;
    float drag = 0;
    float angularDrag = 0;
    float friction = 0;
    float bouns = 0;
    float eventBouns = 0;
    float gravity = 0;
    std::array<float, STAGES> addForces{};  // against a piece of each id
};

// The pieces of the merge game, as the screen brings them: one line for each, with a comma between its columns.
class SuikaTable : public Component {
    COMPONENT(SuikaTable)
public:
    using Row = std::shared_ptr<SuikaSettingData>;

    static Ref<SuikaTable> GetInsance() { return m_instance; }
    static Row Find(int id) { return m_instance ? m_instance->GetData(id) : nullptr; }
    void OnCreate() override;

    // The first two lines are headers. False when there is no piece, or a line that can't be read: the ones before it
    // stay.
    bool LoadTable();
    void SetText(const std::string& text);

    // None for what the table lacks.
    Row GetData(int id) const;
    Row GetData(const std::string& resourceName) const;
    bool IsSuikaData(int id) const { return GetData(id) != nullptr; }
    // What a roll from 0 to 99 draws next for a player whose largest piece is `nowSuika`, or -1.
    Row GetPercentData(int nowSuika, int a) const;

private:
    static inline Ref<SuikaTable> m_instance;

    std::vector<std::string> m_table;  // its lines
    std::vector<Row> m_pList;
};
