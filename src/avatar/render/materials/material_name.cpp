/*
 * Cuts a name into lower-case fields at "_" and compares names by their fields and by plain
 * substring search. The constructor filters the text first, so all matching below works on the
 * filtered name. Dyes tells the kinds of dye apart by their first field and hands "shm" to Covers.
 */
#include "avatar/render/materials/material_name.h"

#include "core/rules/custom_function_stage.h"
#include "platform/device/culture.h"

MaterialName::MaterialName(std::string_view name)
    : m_text(Culture::ToLower(CustomFunction::MatrialNameFilter(name))), m_fields(Text::Split(m_text, '_')) {}

const std::string& MaterialName::Field(size_t number) const {
    static const std::string none;
    return number >= 1 && number <= m_fields.size() ? m_fields[number - 1] : none;
}

std::string MaterialName::Join(std::initializer_list<size_t> numbers) const {
    std::string joined;
    // A missing field still adds its "_", so Join({1, 2}) of "coat" gives "coat_". The list needs
    // at least one number, as substr(1) throws on an empty text.
    for (size_t number : numbers) joined += "_" + Field(number);
    return joined.substr(1);
}

bool MaterialName::IsNumber(size_t field) const {
    return Culture::ParseInt(Field(field)).value_or(0) != 0;
}

int MaterialName::Number() const {
    const std::string& tag = Tag();
    // "sht_coat_2_w" has four fields and a known tag, so field 3 is read and gives 2.
    size_t field = FieldCount() - (tag == "a" || tag == "n" || tag == "aa" || tag == "w");
    return IsNumber(field) ? *Culture::ParseInt(Field(field)) : 1;
}

bool MaterialName::Covers(const MaterialName& material) const {
    return FieldCount() >= 4 && material.Contains(Join({1, 2, 4}));
}

bool MaterialName::Dyes(const MaterialName& material) const {
    if (Field(1) == "shm") return Covers(material);
    std::string number = std::to_string(material.Number());
    auto holds = [](const std::string& text, const std::string& part) { return text.find(part) != text.npos; };

    if (Field(1) == "sht") {
        if (FieldCount() != 4) return false;
        std::string numbered = Field(2) + "_" + number;
        if (IsNumber(4)) return material.Contains(numbered) && material.Contains(Join({1, 2, 4}));
        // A material without a number is spelt out: "sht_coat_w" is read as "sht_coat_1", which
        // the dye "sht_coat_1_red" fits.
        std::string name = material.FieldCount() == 3 ? material.Join({1, 2}) + "_" + number : material.Text();
        return holds(name, numbered) && holds(name, Join({1, 2, 3}));
    }

    if (FieldCount() != 3) return false;
    bool isOfSameModel = material.Contains(Field(1) + "_" + number);
    if (IsNumber(3)) return isOfSameModel && material.Contains(Join({1, 3}));
    if (material.FieldCount() == 3) return isOfSameModel && material.Contains(Join({1, 2}));
    if (material.FieldCount() != 2) return false;
    // "coat_a" becomes "coat_1_a" and so fits the dye "coat_1_red".
    std::string own = material.IsNumber(2) ? number : "1";
    return holds(fmt::format("{}_{}_{}", material.Field(1), own, material.Field(2)), Join({1, 2}));
}
