#pragma once
#include "platform/scene/component.h"

class Material;
class SceneObject;
class Widget;

// How the displays of all games of the beat runner move. Each runs on a component, whose handle stops it when the next
// one begins.
namespace HudMoves {

using Objects = std::vector<Ref<SceneObject>>;
using Show = std::function<void(float)>;

Routine PopCombo(Component& host, Objects parts);  // label and picture grow and settle together

// The sign lands, stays, and rises away.
Routine ShowJudgement(Component& host, Ref<Widget> sign, float restHeight);

// The bar behind a bar: half a second after the loss it follows.
Routine TrailBar(Component& host, float from, float to, Show show);

// Any value from one end to the other, at an even pace. It ends exactly there.
Routine Slide(Component& host, float from, float to, float seconds, Show show);

// Something has been hurt: its materials flash red and blink for a second.
using Materials = std::vector<std::shared_ptr<Material>>;
Routine BlinkRed(Component& host, Materials materials);
void Tint(const Materials& materials, const Color& color);
Materials MaterialsOf(const SceneObject& model);  // its own copies, in the order of its renderers

}  // namespace HudMoves
