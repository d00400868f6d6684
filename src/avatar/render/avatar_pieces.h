/*
 * Holds the parts of one avatar's renderer together, so that each part given the whole can reach
 * the others. The parts keep a reference to this object, which must therefore stay at its address
 * while they live.
 */
#pragma once
#include "avatar/render/body/avatar_body.h"
#include "avatar/render/body/height_list.h"
#include "avatar/render/body/overhead.h"
#include "avatar/render/controllers/item_controllers.h"
#include "avatar/render/controllers/motion_lists.h"
#include "avatar/render/face/avatar_face.h"
#include "avatar/render/materials/avatar_materials.h"
#include "avatar/render/outfit/accessories.h"
#include "avatar/render/outfit/clothes.h"
#include "avatar/render/outfit/disguises.h"
#include "avatar/render/outfit/model_fitter.h"
#include "avatar/render/props/motion_props.h"
#include "avatar/render/props/rare_props.h"
#include "avatar/render/rides/ride.h"
#include "avatar/render/rides/ride_seat.h"

class CharRnd;

// What an avatar's renderer is made of.
struct AvatarPieces {
    explicit AvatarPieces(CharRnd& owner) : rnd(owner) {}

    CharRnd& rnd;

    // Members are built in this order and destroyed in reverse. A constructor may use rnd and the
    // pieces above its own, but not those below.
    AvatarBody body{*this};
    HeightList heights;
    Overhead overhead{*this};

    AvatarMaterials materials{*this};
    ModelFitter fitter{*this};
    MotionLists motions;
    ItemControllers controllers{*this};

    AvatarFace face{*this};
    Clothes clothes{*this};
    Accessories accessories{*this};
    Disguises disguises{*this};
    Ride ride{*this};
    RideSeat seat{*this};
    MotionProps props{*this};
    RareProps rareProps{*this};
};
