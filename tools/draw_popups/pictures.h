/*
 * Shares two colours, packed red to alpha, and the drawings used across sources.
 */
#pragma once
#include "canvas.h"
#include "sheet.h"

constexpr uint32_t INK = 0x4A3B6BFF, LILAC = 0xCFC2F2FF;

Image Rabbit(int pose);

std::vector<SheetEntry> LoginSheet();
Image CompanyLogo();
std::vector<Image> AprilFilm();
