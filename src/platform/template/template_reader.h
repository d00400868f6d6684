#pragma once

#include "platform/scene/scene.h"
#include "platform/template/json_node.h"

class Sprite;

// Stands in a sketch for a component whose class the program lacks.
class UnknownComponent : public Component {
    COMPONENT(UnknownComponent)
};

// Builds a template tree from its text, and collects everything that is wrong in it: whoever writes a screen sees all
// faults at once.
class TemplateReader {
public:
    // `file` is the name that faults are reported with.
    explicit TemplateReader(std::string file) : m_file(std::move(file)) {}

    // Null when there are faults; nothing is left of the tree then.
    SceneObject* Read(std::string_view text);
    // Each begins a new line, as "file:line:column: what is wrong".
    std::string Faults() const { return Text(m_faults); }
    // What is missing but doesn't keep the template from being used: pictures and sounds.
    std::string Gaps() const { return Text(m_gaps); }

    // For a look at screens without the game: classes that the program lacks and all handlers are passed over, and a
    // tree is given in spite of its faults, which count as gaps.
    static inline bool s_isSketching = false;

private:
    struct Remark {
        TextPlace place;
        std::string text;
    };
    // First all objects and components are made, then all fields set: references may point forward.
    struct Filling {
        SceneObject* object;
        Component* component;  // null: the node is one shorthand of the object
        const JsonNode* node;
    };

    SceneObject* Build(const JsonNode& node, SceneObject* parent);
    SceneObject* Include(const JsonNode& name, SceneObject* parent);
    void Describe(SceneObject& object, const JsonNode& node, bool isIncluded);
    void AddChildren(SceneObject& object, const JsonNode& node);
    void AddComponents(SceneObject& object, const JsonNode& list);
    void Change(SceneObject& object, const JsonNode& changes);

    // template_shorthands.cpp
    static bool IsShorthand(std::string_view key);
    void AddStyles(SceneObject& object, const JsonNode& names);
    void AddShorthands(SceneObject& object, const JsonNode& node);
    void FillShorthand(SceneObject& object, const JsonNode& item);
    void SetSize(SceneObject& object, const JsonNode& node);
    void SetSprite(Sprite& sprite, const JsonNode& node, const std::string& usualAtlas);
    void SetIcon(SceneObject& object, const JsonNode& node);
    void FindMissingSprites(const Filling& filling);

    void Fill(const Filling& filling);
    void Set(const TypeInfo& type, void* field, const JsonNode& node);
    void SetInteger(const TypeInfo& type, void* field, const JsonNode& node);
    void SetEnum(const TypeInfo& type, void* field, const JsonNode& node);
    void SetColor(Color& color, const JsonNode& node);
    void SetCurve(Curve& curve, const JsonNode& node);
    void SetRecord(const TypeInfo& type, void* record, const JsonNode& node);
    void SetCallbacks(CallbackList& callbacks, const JsonNode& node);
    void AddHandler(CallbackList& callbacks, const JsonNode& handler);
    Value ReadArgument(const JsonNode& node);
    // Fills the numbers that the list gives, at least `least` of them.
    bool SetNumbers(std::span<float> numbers, size_t least, const JsonNode& node);

    SceneObject* FindObject(std::string_view path, const JsonNode& node);
    Component* FindComponent(const JsonNode& node, const ClassInfo& wanted, std::string_view method = {});
    const ClassInfo* FindClass(std::string_view name, const JsonNode& node);

    bool Expect(const JsonNode& node, JsonNode::Kind kind, const char* wanted);
    template <class... Args>
    void Fault(TextPlace place, fmt::format_string<Args...> format, Args&&... args) {
        m_faults.push_back({place, fmt::format(format, std::forward<Args>(args)...)});
    }
    std::string Text(std::vector<Remark> remarks) const;

    std::string m_file;
    std::vector<Remark> m_faults, m_gaps;
    std::vector<Filling> m_fillings;
    size_t m_includedParts = 0;
    SceneObject* m_root = nullptr;
    SceneObject* m_self = nullptr;  // the object whose component is being filled
    Component* m_filled = nullptr;
    int m_repeated = 0;
};
