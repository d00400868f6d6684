#pragma once
// What tests have beyond src/pch.h.
#include <gmock/gmock.h>
#include <gtest/gtest.h>
