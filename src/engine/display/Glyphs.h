#pragma once
#include <cstddef>

// The rest of Glyphs.cpp is declared in drawing/Font.h.
namespace engine {

// Those for Chinese and Korean, which also have the stars and arrows of other languages. Any thread may call it.
void OpenLargeFonts();

size_t GlyphCount();  // of those that have been made

}  // namespace engine
