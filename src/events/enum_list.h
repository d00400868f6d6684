#pragma once
// Makes an enumeration from the list that names its members and values once.
#define ENUM_MEMBER(Member, Value) Member = Value,
#define ENUM(Name, LIST) enum class Name : int { LIST(ENUM_MEMBER) };
