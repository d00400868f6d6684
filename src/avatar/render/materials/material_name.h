#pragma once

// The names of materials and of shared textures say what belongs together. They are fields joined by "_":
//   sht_coat_2_w       a material that takes the shared texture 2 of "coat", lit weakly
//   sht_coat_red_2     that texture, dyed red
//   shm_coat_red_sleeve    the red one for every material whose name holds "shm_coat_sleeve"
class MaterialName {
public:
    explicit MaterialName(std::string_view name);  // in lower case, without the marks of a copy

    const std::string& Text() const { return m_text; }
    size_t FieldCount() const { return m_fields.size(); }
    const std::string& Field(size_t number) const;  // from 1; empty when there are fewer
    std::string Join(std::initializer_list<size_t> numbers) const;
    bool Contains(std::string_view part) const { return m_text.find(part) != m_text.npos; }

    const std::string& Tag() const { return Field(FieldCount()); }
    int Number() const;  // 1 when it has none

    // Whether the shared texture of this name is meant for the material: as a dye, and as one of the "shm" kind.
    bool Dyes(const MaterialName& material) const;
    bool Covers(const MaterialName& material) const;

private:
    bool IsNumber(size_t field) const;

    std::string m_text;
    std::vector<std::string> m_fields;
};
