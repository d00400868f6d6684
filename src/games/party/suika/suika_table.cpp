#include "games/party/suika/suika_table.h"

#include "platform/device/culture.h"
#include "platform/device/text.h"
#include "platform/scene/log.h"

REFLECT(SuikaTable, Component, FIELDS(m_table))

namespace {

// The fields of one line, from the left.
class Fields {
public:
    explicit Fields(std::string_view line) : m_texts(Text::Split(line, ',')) {}

    std::string Text() { return m_next < m_texts.size() ? m_texts[m_next++] : Missing(); }
    float Number() {
        std::optional<float> number = Culture::ParseFloat(Text());
        if (!number || !std::isfinite(*number)) m_isSound = false;
        return m_isSound ? *number : 0;
    }
    int Integer() {
        constexpr float MOST = 1e9f;
        float number = Number();
        if (std::abs(number) > MOST) m_isSound = false;
        return m_isSound ? int(number) : 0;
    }
    bool Flag() {
        std::optional<bool> flag = Culture::ParseBool(Text());
        if (!flag) m_isSound = false;
        return flag.value_or(false);
    }
    bool IsSound() const { return m_isSound; }

private:
    std::string Missing() {
        m_isSound = false;
        return "";
    }

    std::vector<std::string> m_texts;
    size_t m_next = 0;
    bool m_isSound = true;
};

SuikaTable::Row ReadRow(std::string_view line) {
    Fields fields(line);
    auto row = std::make_shared<SuikaSettingData>();
    row->Id = fields.Integer();
    row->Name = fields.Text();
    for (int& percent : row->listCreatePercent) percent = fields.Integer();
    row->resourceId = fields.Integer();
    row->resourceName = fields.Text();
    row->size = fields.Number();
    row->radius = fields.Number();
    row->downforce = fields.Number();
    row->isRotation = fields.Flag();
    for (float SuikaSettingData::*value :
         {&SuikaSettingData::mass, &SuikaSettingData::drag, &SuikaSettingData::angularDrag, &SuikaSettingData::friction,
          &SuikaSettingData::bouns, &SuikaSettingData::eventBouns, &SuikaSettingData::gravity})
        (*row).*value = fields.Number();
    for (float& force : row->addForces) force = fields.Number();
    return fields.IsSound() ? row : nullptr;
}

}  // namespace

void SuikaTable::OnCreate() {
    if (!m_instance) m_instance = this;
}

void SuikaTable::SetText(const std::string& text) {
    m_table = Text::Split(text, '\n');
}

bool SuikaTable::LoadTable() {
    constexpr size_t HEADERS = 2, SHORTEST = 3;
    m_pList.clear();
    for (size_t i = HEADERS; i < m_table.size(); ++i) {
        std::string_view line = Text::Trim(m_table[i]);
        if (Text::Length(line) < SHORTEST) continue;
        Row row = ReadRow(line);
        if (!row) {
            Log::Error("Line {} of the merge game's table can't be read", i + 1);
            return false;
        }
        m_pList.push_back(row);
    }
    return !m_pList.empty();
}

SuikaTable::Row SuikaTable::GetData(int id) const {
    auto found = std::ranges::find(m_pList, id, &SuikaSettingData::Id);
    return found == m_pList.end() ? nullptr : *found;
}

SuikaTable::Row SuikaTable::GetData(const std::string& resourceName) const {
    auto found = std::ranges::find(m_pList, resourceName, &SuikaSettingData::resourceName);
    return found == m_pList.end() ? nullptr : *found;
}

SuikaTable::Row SuikaTable::GetPercentData(int nowSuika, int a) const {
    auto stage = size_t(std::clamp(nowSuika - 1, 1, int(SuikaSettingData::STAGES) - 1));
    int sum = -1;
    for (const Row& row : m_pList) {
        sum += row->listCreatePercent[stage];
        if (sum >= a) return row;
    }
    return m_pList.empty() ? nullptr : m_pList.front();
}
