#pragma once

namespace engine {

// A shared library that is loaded when it is first needed. Some bring dozens of others along, which would double the
// time to the first frame. Derive from it and name each function that is called:
//
//     struct PngLibrary : LateLibrary {
//         PngLibrary() : LateLibrary("libpng16.so.16") {}
//         LATE_FUNCTION(png_sig_cmp);
//     };
//
// Raises an error when the library or a function is missing. It stays loaded until the program ends.
class LateLibrary {
protected:
    explicit LateLibrary(const char* file);
    void* Find(const char* function) const;

private:
    void* handle;
};

#define LATE_FUNCTION(name) decltype(&::name) name = reinterpret_cast<decltype(&::name)>(Find(#name))

}  // namespace engine
