/*
 * Declares sample components that hold collections and a table as ordinary members. The pattern
 * for a type of your own is to define it, give each collection of it an alias, and use that alias
 * for the member. Being a member is not enough to be filled from data: the field must also be
 * listed by name, as Examples.cpp does.
 */
#pragma once
#include "data/Collections.h"
#include "data/DataTable.h"
#include "engine/core/Component.h"
#include "engine/core/Enum.h"

// How to give a component collections and a table of your own. The game uses none of these.
namespace MyGame {

// The aliases below use it as an array element, a list element and a dictionary value. NAMED_ENUM
// takes the place of a plain enum here, as for the enums in the game's own rows.
NAMED_ENUM(EExampleEnum, Example0, Example1, Example2);
using ExampleEnumArray = ArrayWrapper<EExampleEnum>;
using ExampleEnumList = SerializableList<EExampleEnum>;
using StringEnumDictionary = SerializableDictionary<std::string, EExampleEnum>;

class ExampleClass : public engine::Component {
public:
    int IntValue = 0;
    std::string StringValue;
};
using ExampleClassList = SerializableList<engine::Ref<ExampleClass>>;

// A plain struct and no component: a table stores its rows by value in a vector, and the line is
// the index there.
struct ExampleContent {
    int IntExample = 0;
    float FloatExample = 0;
    std::string StringExample;
    engine::Vec2 Vector2Example{0};
    engine::Vec3 Vector3Example{0};
    engine::Vec4 Vector4Example{0};
    EExampleEnum EnumExample{};
    engine::Ref<engine::Object> ObjectRefExample;
};
using ExampleTable = TableRef<ExampleContent>;

// One array for each element type; ShowIntArray reads only IntArrayExample.
class ArrayShowcase : public engine::Component {
public:
    BoolArray BoolArrayExample;
    IntArray IntArrayExample;
    FloatArray FloatArrayExample;
    StringArray StringArrayExample;
    ExampleEnumArray EnumArrayExample;
    Vector2Array Vector2ArrayExample;
    Vector3Array Vecctor3ArrayExample;
    Vector4Array Vector4ArrayExample;
    QuaternionArray QuaternionArrayExample;
    ColorArray ColorArrayExample;
    SceneObjectArray SceneObjectArrayExample;
    TransformArray TransformArrayExample;
    Rigidbody2DArray Rigidbody2DArrayExample;
    RigidbodyArray RigidbodyArrayExample;
    SpriteArray SpriteArrayExample;
    TextureArray TextureArrayExample;
    MaterialArray MaterialArrayExample;

    void ShowIntArray();  // in the log
};

// Keys are int, float, string or Vector2. StringEnumDictionaryExample is the one with a type from
// this file.
class DictionaryShowcase : public engine::Component {
public:
    IntBoolDictionary IntBoolDictionaryExample;
    IntIntDictionary IntIntDictionaryExample;
    IntFloatDictionary IntFloatDictionaryExample;
    IntStringDictionary IntStringDictionaryExample;
    FloatBoolDictionary FloatBoolDictionaryExample;
    FloatIntDictionary FloatIntDictionaryExample;
    FloatFloatDictionary FloatFloatDictionaryExample;
    FloatStringDictionary FloatStringDictionaryExample;
    StringBoolDictionary StringBoolDictionaryExample;
    StringIntDictionary StringIntDictionaryExample;
    StringFloatDictionary StringFloatDictionaryExample;
    StringStringDictionary StringStringDictionaryExample;
    StringEnumDictionary StringEnumDictionaryExample;
    IntVector2Dictionary IntVector2DictionaryExample;
    FloatVector2Dictionary FloatVector2DictionaryExample;
    StringVector2Dictionary StringVector2DictionaryExample;
    Vector2IntDictionary Vector2IntDictionaryExample;
    Vector2FloatDictionary Vector2FloatDictionaryExample;
    Vector2StringDictionary Vector2StringDictionaryExample;
    Vector2BoolDictionary Vector2BoolDictionaryExample;
};

class HowToMakeYourOwnCustomTypeList : public engine::Component {
public:
    // Holds references: the components themselves live elsewhere, and a change to one shows
    // through the list.
    ExampleClassList CustomClassList;
    ExampleEnumList CustomEnumList;

    void ShowCustomArray();  // in the log
};

class HowToMakeYourOwnCustomTypeTable : public engine::Component {
public:
    // Empty until an asset is set; reading rows or their count before that raises an error.
    ExampleTable TableExample;

    void AccessElementOfExampleTable();  // reads every row
};

}  // namespace MyGame
