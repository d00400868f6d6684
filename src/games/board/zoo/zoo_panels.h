#pragma once
#include "data/tables/ordered_map.h"
#include "platform/scene/scene_object.h"

class Label;
class Sprite;

// A picture that comes and goes by its own transparency, such as the title and "My turn".
class ZOO_Banner : public Component {
    COMPONENT(ZOO_Banner)
public:
    void OnCreate() override { Hide(); }
    Routine Play();  // over when it has gone
    void Hide();

private:
    Ref<Sprite> m_picture;
};

// The table of the scores, and six seconds until the common result takes over.
class ZOO_ResultPanel : public Component {
    COMPONENT(ZOO_ResultPanel)
public:
    struct Line {
        std::string name;
        int score = 0;
    };
    void OnCreate() override;
    Routine Show(std::vector<Line> lines);

private:
    Ref<SceneObject> m_obj_scoreResult;
    std::vector<Ref<Label>> m_lb_players, m_lb_playersScore;
    Ref<Sprite> m_spr_quitCountNum;
};
