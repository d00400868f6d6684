/*
 * Checks how templates written as JSON become scene objects with components, and what is said when
 * they can't. A small family of plant classes has fields of many kinds; the macros beside them
 * make the fields and operations known by name, and the templates fill them. The fixture collects
 * logged errors in m_errors, so a test can compare both the objects made and the exact messages.
 * Templates outlive a single call, which is why the fixture clears them after a test.
 */
#include "platform/template/templates.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

#include "platform/scene/frame_loop.h"
#include "platform/scene/log.h"

// The numbers are neither in order nor from 0, so a reader that stored a name's position in the
// list instead of its value would be noticed.
#define PLANT_KIND_LIST(X) X(TREE, 3) X(FLOWER, -7)
ENUM(PLANT_KIND, PLANT_KIND_LIST)

struct PlantPicture {
    explicit PlantPicture(std::string name) : name(std::move(name)) {}
    std::string name;
};
// Has to stand before the first use of LoadAsset for this type, as a specialization must be
// declared before it is needed. The name "missing" throws, which lets a test see how an asset that
// can't be loaded is reported.
template <>
std::shared_ptr<PlantPicture> LoadAsset(const std::string& name) {
    if (name == "missing") throw Error("There is no picture missing");
    return std::make_shared<PlantPicture>(name);
}

class Gardener : public Component {
    COMPONENT(Gardener)
public:
    // Takes a text, a number and an object, so one handler tries three kinds of arguments. An
    // empty reference is written as "nowhere".
    void Water(std::string what, int liters, Ref<SceneObject> where) {
        watered = fmt::format("{} {} {}", what, liters, where ? where->Name() : "nowhere");
    }
    std::string watered;
};
REFLECT(Gardener, Component, FIELDS(watered), METHODS(Water))

class HeadGardener : public Gardener {
    COMPONENT(HeadGardener)
};
// Adds nothing of its own. It is there so that a search for a Gardener, by path or by Get, has to
// find a class derived from it.
REFLECT(HeadGardener, Gardener)

struct PlantLeaf {
    int8_t size = 0;
    // Written as "stem" in a template: the m_ is left out there, as it is for m_age of Plant.
    Ref<SceneObject> m_stem;
};
// For a plain struct that is no component, so that it can be an element of a list in a template.
RECORD(PlantLeaf, size, m_stem)

class Plant : public Component {
    COMPONENT(Plant)
public:
    bool isGreen = false;
    int m_age = 0;
    uint8_t petals = 0;
    int64_t seeds = 0;
    float height = 0;
    double depth = 0;
    std::string label;
    glm::vec2 spread{0};
    glm::vec3 wind{0};
    glm::vec4 soil{0};
    glm::quat lean{1, 0, 0, 0};
    Color color;
    Rect bed;
    Curve growth;
    PLANT_KIND kind = PLANT_KIND::TREE;
    Ref<SceneObject> pot;
    Ref<Gardener> gardener;
    std::shared_ptr<PlantPicture> picture;
    std::vector<PlantLeaf> leaves;
    std::vector<std::string> names;
    CallbackList onDry;
};
REFLECT(Plant, Component,
        FIELDS(isGreen, m_age, petals, seeds, height, depth, label, spread, wind, soil, lean, color, bed, growth, kind,
               pot, gardener, picture, leaves, names, onDry))

class PlantBase : public Component {
    COMPONENT(PlantBase)
public:
    // Keeps the class from being made by itself, so a template that names it has to be refused.
    virtual void Grow() = 0;
};
REFLECT(PlantBase, Component)

class TemplateTest : public testing::Test {
protected:
    TemplateTest() {
        Engine::Clear();
        // Keeps errors only. The listener holds this, so it must be removed before the fixture
        // goes, which the destructor does first.
        m_listener = Log::AddListener([this](const std::string& text, const std::string&, Log::Kind kind) {
            if (kind == Log::Kind::Error) m_errors.push_back(text);
        });
    }
    ~TemplateTest() override {
        Log::RemoveListener(m_listener);
        Engine::Clear();
        Templates::Clear();
    }

    std::vector<std::string> m_errors;
    int m_listener;
};

TEST_F(TemplateTest, EveryKindOfFieldIsSet) {
    // Short forms are tried along with full ones: a position of two numbers leaves z at 0, a
    // rotation of one number turns around z, and a scale of one number counts for x, y and z.
    Templates::AddText("garden", R"({
  "name": "Garden", "position": [1, 2], "rotation": 90, "scale": 2, "layer": "UI", "tag": "green",
  "components": [
    {"type": "Gardener"},
    {"type": "Plant", "isGreen": true, "age": -3, "petals": 255, "seeds": 9007199254740993, "height": 1.5, "depth": 2,
     "label": "\u00e9 \ud83c\udf31 \"q\"", "spread": [1, 2], "wind": [1, 2, 3], "soil": [1, 2, 3, 4],
     "lean": [0, 90, 0], "color": "#FF000080", "bed": [1, 2, 3, 4], "growth": [[0, 0], [2, 4], [3, 4, null, 0]],
     "kind": "FLOWER", "pot": "Shelf/Pot", "gardener": ".", "picture": "rose",
     "leaves": [{"size": 5, "stem": "/"}, {}], "names": ["a", "b"],
     "onDry": {"target": "Shelf:Gardener", "call": "Water", "arguments": ["rose", 3, {"object": "Shelf/Pot"}]}}
  ],
  "children": [
    {"name": "Shelf", "active": false, "components": [{"type": "HeadGardener", "enabled": false}],
     "children": [{"name": "Pot", "scale": [1, 2, 3]}]}
  ]
})");
    Ref<SceneObject> garden = Templates::Create("garden");
    // The message is only worked out if the check fails, so an empty m_errors does no harm when
    // the template is good.
    ASSERT_TRUE(garden) << m_errors[0];
    EXPECT_EQ(garden->LocalPosition(), glm::vec3(1, 2, 0));
    EXPECT_NEAR(garden->LocalEuler().z, 90, 1e-4);
    EXPECT_EQ(garden->LocalScale(), glm::vec3(2));
    EXPECT_EQ(garden->Tag(), "green");
    Ref<SceneObject> shelf = garden->FindChild("Shelf");
    Ref<SceneObject> pot = garden->FindChild("Shelf/Pot");
    ASSERT_TRUE(pot);
    EXPECT_EQ(Layers::Name(pot->Layer()), "UI");  // taken from above
    EXPECT_EQ(pot->LocalScale(), glm::vec3(1, 2, 3));
    EXPECT_FALSE(shelf->IsSelfActive());
    EXPECT_FALSE(shelf->Get<Gardener>()->IsEnabled());

    Plant& plant = *garden->Get<Plant>();
    EXPECT_TRUE(plant.isGreen);
    EXPECT_EQ(plant.m_age, -3);
    EXPECT_EQ(plant.petals, 255);
    // This is 2^53 + 1, which a double can't hold. Reading numbers by way of double would give
    // 9007199254740992.
    EXPECT_EQ(plant.seeds, 9007199254740993);
    EXPECT_EQ(plant.height, 1.5f);
    EXPECT_EQ(plant.depth, 2.0);
    EXPECT_EQ(plant.label, "é 🌱 \"q\"");
    EXPECT_EQ(plant.spread, glm::vec2(1, 2));
    EXPECT_EQ(plant.wind, glm::vec3(1, 2, 3));
    EXPECT_EQ(plant.soil, glm::vec4(1, 2, 3, 4));
    // Written as three angles in degrees and kept as a quaternion, hence the way back and the
    // tolerance.
    EXPECT_NEAR(ToEuler(plant.lean).y, 90, 1e-4);
    EXPECT_EQ(plant.color, Color::Hex(0xFF000080));
    EXPECT_EQ(plant.bed, (Rect{1, 2, 3, 4}));
    // Halfway between the keys (0, 0) and (2, 4). The next check lies between two keys of the same
    // height.
    EXPECT_FLOAT_EQ(plant.growth.At(1), 2);
    EXPECT_FLOAT_EQ(plant.growth.At(2.9f), 4);
    EXPECT_EQ(plant.kind, PLANT_KIND::FLOWER);
    EXPECT_EQ(plant.pot, pot);
    // The path "." is the object that the component is on, and "/" for the stem below is the root
    // of the template. Here both are the garden.
    EXPECT_EQ(plant.gardener, garden->Get<Gardener>());
    EXPECT_EQ(plant.picture->name, "rose");
    ASSERT_EQ(plant.leaves.size(), 2u);
    EXPECT_EQ(plant.leaves[0].size, 5);
    EXPECT_EQ(plant.leaves[0].m_stem, garden);
    EXPECT_EQ(plant.names, (std::vector<std::string>{"a", "b"}));
    // The shelf is not active and its component is not enabled, yet the handler is still carried
    // out.
    plant.onDry.Run();
    EXPECT_EQ(shelf->Get<Gardener>()->watered, "rose 3 Pot");
    EXPECT_TRUE(m_errors.empty());
}

TEST_F(TemplateTest, AllFaultsAreReportedWithTheirPlaceAndNothingIsLeft) {
    Templates::AddText("bad", R"({
  "name": "Bad", "colour": 1,
  "components": [
    {"type": "Tulip"},
    {"type": "PlantBase"},
    {"type": "Plant", "smell": 1,
     "petals": 256, "age": "old",
     "height": true, "wind": [1, 2], "color": "#12", "kind": "WEED",
     "pot": "Shelf", "gardener": "/:Plant",
     "growth": [[1, 1], [0, 0]],
     "onDry": [{"target": "/", "call": "Water"}, {"target": "."}],
     "leaves": [{"sise": 1}],
     "picture": "missing"}
  ],
  "children": [{"position": 3}, {"template": "nowhere"}]
})");
    EXPECT_FALSE(Templates::Get("bad"));
    // Three messages: one for the included template that isn't there, one that gathers the faults
    // of this template, and one for assets that couldn't be loaded. The included one comes first,
    // as it is looked for while this one is still being read.
    ASSERT_EQ(m_errors.size(), 3u);
    EXPECT_EQ(m_errors[0], "There is no template nowhere");
    EXPECT_EQ(m_errors[1], R"(The template bad can't be used:
bad:2:18: an object has no "colour"
bad:4:14: there is no component class Tulip
bad:5:14: PlantBase is only a base of other components
bad:6:23: Plant has no field smell
bad:7:16: this number must be from 0 to 255
bad:7:28: age takes a whole number, not a text
bad:8:16: height takes a number, not true or false
bad:8:30: wind takes a list of 3 numbers
bad:8:47: a colour is written as its name in the style sheet, "#RRGGBB", "#RRGGBBAA" or [red, green, blue, alpha]
bad:8:62: PLANT_KIND has no WEED
bad:9:13: there is no object Shelf in this template
bad:9:34: there is no Plant on /
bad:10:25: the keys must be in the order of their times
bad:11:27: there is no component with an operation Water on /
bad:11:50: a handler is written as {"target": path, "call": operation, "arguments": [...]}
bad:12:18: there is no field sise here
bad:15:16: this object has no name
bad:15:29: position takes a list of 3 numbers
bad:15:46: the template nowhere can't be used)");
    EXPECT_EQ(m_errors[2], "The template bad has gaps:\nbad:13:17: There is no picture missing");
    // Asking again must fail again without another message, so the outcome of the first reading is
    // kept.
    EXPECT_FALSE(Templates::Get("bad"));
    EXPECT_EQ(m_errors.size(), 3u);  // told once
}

TEST_F(TemplateTest, TextThatIsNoJsonIsReportedWithItsPlace) {
    const std::pair<const char*, const char*> cases[] = {
        {"", "1:1: the text ends too early"},
        {"{\n \"name\": \"a\"\n \"tag\": \"b\"}", "3:2: a comma or } is missing here"},
        {"{\"name\": \"a\",}", "1:14: a name in quotes is missing here"},
        {"{\"name\": \"a\", \"name\": \"b\"}", "1:15: \"name\" stands here twice"},
        {"{\"name\": \"a\n\"}", "1:12: a text must end on its line"},
        {"{\"name\": \"\\ud800\"}", "1:17: half of a character is missing here"},
        {"{\"name\": 1e999}", "1:10: this number is too large"},
        {"{\"name\": 1.2.3}", "1:10: this is no value"},
        {"{\"name\": \"a\"} x", "1:15: there is more text after the end"},
        {"[1]", "1:1: this takes an object with a name, not a list"},
    };
    for (auto& [text, fault] : cases) {
        m_errors.clear();
        // New text under the same name also replaces the remembered failure; otherwise the second
        // case would bring no message.
        Templates::AddText("t", text);
        EXPECT_FALSE(Templates::Get("t"));
        ASSERT_EQ(m_errors.size(), 1u) << text;
        EXPECT_EQ(m_errors[0], std::string("The template t can't be used:\nt:") + fault);
    }
    // Nesting this deep has to be refused. A reader that went one call deeper for each bracket
    // without a limit could use up the stack.
    Templates::AddText("t", std::string(100'000, '['));
    EXPECT_FALSE(Templates::Get("t"));
}

TEST_F(TemplateTest, ATemplateIncludesAnotherAndChangesIt) {
    Templates::AddText("pot", R"({
  "name": "Pot", "components": [{"type": "Plant", "age": 1, "petals": 2, "names": ["x", "y"], "pot": "Soil"},
                                {"type": "Plant", "age": 5}],
  "children": [{"name": "Soil", "components": [{"type": "Gardener", "watered": "no"}]}]
})");
    // Components written beside "template" are matched by type and order: the first Plant changes
    // the first of the pot, the second the second, and the Gardener, which the pot itself lacks,
    // is added. "change" reaches objects further down by their path.
    Templates::AddText("row", R"({
  "name": "Row", "layer": "UI",
  "components": [{"type": "Plant", "pot": {"template": "pot"}}],
  "children": [
    {"template": "pot"},
    {"template": "pot", "name": "Second", "position": [5, 0],
     "components": [{"type": "Plant", "age": 3, "names": ["z"]}, {"type": "Plant", "gardener": "Pot/Soil"},
                    {"type": "Gardener"}],
     "change": {"Soil": {"active": false, "components": [{"type": "Gardener", "watered": "yes"}]}},
     "children": [{"name": "Bee"}]}
  ]
})");
    Ref<SceneObject> row = Templates::Create("row");
    ASSERT_TRUE(row);
    Ref<SceneObject> first = row->FindChild("Pot"), second = row->FindChild("Second");
    EXPECT_EQ(first->Get<Plant>()->m_age, 1);
    EXPECT_EQ(Layers::Name(first->FindChild("Soil")->Layer()), "UI");
    auto plants = second->GetAll<Plant>();
    ASSERT_EQ(plants.size(), 2u);
    EXPECT_EQ(plants[0]->m_age, 3);
    // A field that isn't mentioned keeps the pot's value, while a list is replaced as a whole and
    // not added to.
    EXPECT_EQ(plants[0]->petals, 2);
    EXPECT_EQ(plants[0]->names, std::vector<std::string>{"z"});
    // A path counts from the root of the template it is written in. "Soil" in the pot leads to the
    // Soil of this copy, while "Pot/Soil" in the row leads to the first pot.
    EXPECT_EQ(plants[0]->pot, second->FindChild("Soil"));
    EXPECT_EQ(plants[1]->m_age, 5);
    EXPECT_EQ(plants[1]->gardener, first->FindChild("Soil")->Get<Gardener>());
    EXPECT_TRUE(second->Get<Gardener>());
    EXPECT_TRUE(second->FindChild("Bee"));
    EXPECT_FALSE(second->FindChild("Soil")->IsSelfActive());
    EXPECT_EQ(second->FindChild("Soil")->Get<Gardener>()->watered, "yes");
    // A template given as the value of a field refers to the template itself and makes no copy of
    // it.
    EXPECT_EQ(row->Get<Plant>()->pot, Templates::Get("pot"));

    Templates::AddText("loop", R"({"name": "a", "children": [{"template": "loop"}]})");
    EXPECT_FALSE(Templates::Get("loop"));
    EXPECT_EQ(m_errors[0], "The template loop includes itself");
}

TEST_F(TemplateTest, FilesAreFoundInTheirFoldersAndNeverOutside) {
    // The process number keeps test runs at the same time out of each other's folders.
    auto folder = std::filesystem::temp_directory_path() / fmt::format("template_test_{}", getpid());
    std::filesystem::create_directories(folder / "in/popups");
    // The stream ends with the statement, so the file is written and closed before a template is
    // looked for.
    std::ofstream(folder / "in/popups/ok.json") << R"({"name": "Ok"})";
    std::ofstream(folder / "in/bad.json") << R"({"name": "Bad", "x": 1})";
    std::ofstream(folder / "outside.json") << R"({"name": "Outside"})";
    // No folder is known yet. The miss must not be remembered, as the same name has to be found
    // further down.
    EXPECT_FALSE(Templates::Get("popups/ok"));
    // A folder that doesn't exist must not keep those added after it from being searched.
    Templates::AddFolder(folder / "none");
    Templates::AddFolder(folder / "in");
    EXPECT_TRUE(Templates::Get("popups/ok"));
    // The file is really there, one level above the added folder, so only the refusal of such a
    // path can make this fail.
    EXPECT_FALSE(Templates::Get("../outside"));
    EXPECT_FALSE(Templates::Get("bad"));
    // For a template from a file the place begins with the file's path instead of the template's
    // name. Column 17 is where the key "x" starts.
    EXPECT_EQ(m_errors.back(), "The template bad can't be used:\n" + (folder / "in/bad.json").string() +
                                   ":1:17: an object has no \"x\"");
    std::filesystem::remove_all(folder);
}
