/*
 * Keeps a shader together with named values and textures, and hands them over when something is
 * drawn. The values live in a list of entries that only grows; drawing reaches them by position,
 * through a table that follows the order of the shader's properties. A new entry or another shader
 * marks that table as stale, and the next Use builds it again. Materials come from JSON text, from
 * a file with such text, or straight from a shader's name.
 */
#include "platform/render/material.h"

#include <nlohmann/json.hpp>

#include "platform/device/files.h"
#include "platform/render/gl_state.h"
#include "platform/scene/numbers.h"
#include "platform/template/json_depth.h"

Material::Material(std::shared_ptr<Shader> shader, std::string name)
    : m_name(std::move(name)), m_shader(std::move(shader)) {}

void Material::SetShader(std::shared_ptr<Shader> shader) {
    m_shader = std::move(shader);
    // The table is as long as the old shader's property list and in its order, so with the new
    // list it would pick wrong entries or be read past its end.
    m_isBound = false;
}

int Material::RenderQueue() const {
    // A queue of 0 set here still wins, because the test is whether one was set, not its number.
    // The plain 2000 is for a material without a shader.
    return m_renderQueue ? *m_renderQueue : m_shader ? m_shader->Source().renderQueue : 2000;
}

const Material::Entry* Material::Find(std::string_view property) const {
    for (const Entry& entry : m_entries)
        if (entry.name == property) return &entry;
    return nullptr;
}

Material::Entry& Material::Need(const std::string& property) {
    if (auto* entry = const_cast<Entry*>(Find(property))) return *entry;
    // A property that was bound as -1 may now have an entry. Changing an entry that exists moves
    // nothing, so that path leaves the table valid.
    m_isBound = false;
    // The reference holds only until the next new property, which may move the whole list; the
    // setters use it at once.
    return m_entries.emplace_back(Entry{property});
}

void Material::Set(const std::string& property, const glm::vec4& value) {
    Need(property).value = value;
}

void Material::Set(const std::string& property, std::shared_ptr<Texture> value) {
    Need(property).texture = std::move(value);
}

glm::vec4 Material::GetVector(std::string_view property) const {
    // An entry that was made by setting a texture also ends the search here, with zeros as its
    // value, before the shader's defaults are asked.
    if (const Entry* entry = Find(property)) return entry->value;
    if (m_shader)
        for (auto& [name, value] : m_shader->Source().defaults)
            if (name == property) return value;
    return {0, 0, 0, 0};
}

Color Material::GetColor(std::string_view property) const {
    glm::vec4 value = GetVector(property);
    return {value.x, value.y, value.z, value.w};
}

std::shared_ptr<Texture> Material::GetTexture(std::string_view property) const {
    const Entry* entry = Find(property);
    return entry ? entry->texture : nullptr;
}

void Material::Bind() const {
    m_bound.clear();
    for (const Shader::Property& property : m_shader->Properties()) {
        const Entry* entry = Find(property.name);
        // Positions, not pointers: they stay right when the list grows and moves, and in a copy of
        // the material, whose entries lie elsewhere.
        m_bound.push_back(entry ? int(entry - m_entries.data()) : -1);
    }
    m_isBound = true;
}

// Where a material has no texture it reads as one colour: the one that the shader names, or white.
static const Texture& UnsetTexture(const glm::vec4& color) {
    // All zeros count as no colour named, so the result is white and not transparent black.
    if (color == glm::vec4(0)) return *Texture::White();
    static std::vector<std::pair<glm::vec4, std::unique_ptr<Texture>>> s_made;
    // Dead textures go first, so that the search below can't return one and a living one is made
    // for the same colour.
    std::erase_if(s_made, [](const auto& made) { return !made.second->IsAlive(); });
    for (const auto& [known, texture] : s_made)
        if (known == color) return *texture;
    Image pixel(1, 1, {color.x, color.y, color.z, color.w});
    // The list owns each texture through a pointer, so the returned reference stays good when the
    // list itself moves.
    return *s_made.emplace_back(color, std::make_unique<Texture>(pixel, "plain")).second;
}

bool Material::Use() const {
    if (!m_shader) return false;
    if (!m_isBound) Bind();
    m_shader->Use();
    std::span<const Shader::Property> properties = m_shader->Properties();
    for (size_t i = 0; i < properties.size(); ++i) {
        const Shader::Property& property = properties[i];
        const Entry* entry = m_bound[i] >= 0 ? &m_entries[size_t(m_bound[i])] : nullptr;
        if (property.type == Shader::PropertyType::Texture) {
            // An entry without a texture, whether set to null or made by setting a number, is
            // treated like a missing one.
            const Texture& texture = entry && entry->texture ? *entry->texture : UnsetTexture(property.unsetValue);
            Gl::g_state.BindTexture(property.unit, texture.Id());
            continue;
        }
        // What the drawing code sets itself is no business of a material.
        if (property.name.starts_with("u_")) continue;
        const glm::vec4& value = entry ? entry->value : property.unsetValue;
        if (property.type == Shader::PropertyType::Number) m_shader->Set(int(i), value.x);
        if (property.type == Shader::PropertyType::Vector) m_shader->Set(int(i), value);
    }
    return true;
}

// Whatever goes wrong inside, from a missing "shader" key to a texture that can't be loaded,
// leaves as one error that carries the material's name.
std::shared_ptr<Material> Material::FromJson(std::string_view text, const std::string& name) {
    try {
        CheckJsonDepth(text);
        nlohmann::json json = nlohmann::json::parse(text);
        std::string shader = json.at("shader").get<std::string>();
        auto material = std::make_shared<Material>(Shader::Find(shader), name);
        if (!material->GetShader()) throw std::runtime_error(fmt::format("there is no shader \"{}\"", shader));
        for (const auto& [key, value] : json.items()) {
            if (key == "queue") material->SetRenderQueue(ToInt(value.get<double>()));
            // Keys without an underscore, such as "shader", are not properties and are passed
            // over.
            if (!key.starts_with('_')) continue;
            if (value.is_string()) {
                material->Set(key, LoadAsset<Texture>(value.get<std::string>()));
            } else if (value.is_number()) {
                material->Set(key, value.get<float>());
            } else {
                glm::vec4 numbers(0);
                // Takes up to four numbers and leaves the rest zero: [1, 0.5] becomes (1, 0.5, 0,
                // 0), and a fifth number is ignored. An object or a boolean makes at() throw.
                for (size_t i = 0; i < std::min<size_t>(value.size(), 4); ++i)
                    numbers[int(i)] = value.at(i).get<float>();
                material->Set(key, numbers);
            }
        }
        return material;
    } catch (const std::exception& error) {
        throw std::runtime_error(fmt::format("material \"{}\" is damaged: {}", name, error.what()));
    }
}

// A template names a material by its file or, plain, by its shader.
template <>
std::shared_ptr<Material> LoadAsset<Material>(const std::string& name) {
    // The order decides when a name fits several. A material found here is shared with its other
    // users, while the two ways below make a new one on each call and don't register it.
    if (std::shared_ptr<Material> material = NamedAssets<Material>::Find(name)) return material;
    if (std::shared_ptr<Shader> shader = Shader::Find(name)) return std::make_shared<Material>(std::move(shader), name);
    std::string path = Files::BuiltinFolder() + "/" + name + ".json";
    std::optional<std::string> text = Files::Exists(path) ? Files::Read(path) : std::nullopt;
    if (!text) throw std::runtime_error(fmt::format("there is no material or shader \"{}\"", name));
    return Material::FromJson(*text, name);
}
