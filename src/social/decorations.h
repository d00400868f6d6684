#pragma once
#include "net/request/reply.h"

enum class TABLE_TYPE : int;

// What decorates the page of a fam or a couple comes as a list in parts, and has no slots on the server.
namespace Decorations {

bool IsLastPart(Packet& rest);  // for the request's Exchange
// Empties the inventory's items of this kind, and gives the reader that fills them again: for Reply::OnEach.
Callback<void(Packet&)> Refill(Ref<Entity> owner, TABLE_TYPE type);

}  // namespace Decorations
