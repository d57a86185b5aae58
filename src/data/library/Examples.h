/*
 * Declares components that hold arrays, dictionaries, lists, queues, stacks and tables as plain
 * public members. Each of them also declares a private static listed object, which Examples.cpp
 * defines and fills with the names of those members. An element type of one's own is declared
 * first, then wrapped in a container alias, and the alias is used as a member. Tables take two
 * ways: ExampleTable sits inside its component, while the quest table is an asset that a component
 * refers to.
 */
#pragma once
#include "data/DataTable.h"
#include "data/library/Collections.h"
#include "engine/core/Component.h"
#include "engine/core/Enum.h"

// How to give a component collections and a table of your own. The game uses none of these.
namespace VeskoEngine::Examples {

using namespace Collections;

// Has to stand before the aliases below, which use it as their element type.
NAMED_ENUM(EExampleEnum, Example0, Example1, Example2);
using ExampleEnumArray = ArrayWrapper<EExampleEnum>;
using ExampleEnumList = SerializableList<EExampleEnum>;
using ExampleEnumQueue = SerializableQueue<EExampleEnum>;
using ExampleEnumStack = SerializableStack<EExampleEnum>;

// A component, so its list holds references: the alias below wraps Ref<ExampleClass>, whereas
// ExampleContent goes into its list by value.
class ExampleClass : public engine::Component {
public:
    int IntValue = 0;
    std::string StringValue;

private:
    // Only declared here and defined once in Examples.cpp. A new field needs both a member in the
    // class and a Field call there, or it has no listed name.
    static const engine::Class<ExampleClass> listed;
};
using ExampleClassList = SerializableList<engine::Ref<ExampleClass>>;

// One row or list entry. The starting values matter, because reading skips empty cells: the text
// "3" sets IntExample to 3 and leaves FloatExample at 0. A new member also needs a Field call in
// exampleRows.
struct ExampleContent {
    int IntExample = 0;
    float FloatExample = 0;
    std::string StringExample;
    engine::Vec2 Vector2Example{0};
    engine::Vec3 Vector3Example{0};
    engine::Vec4 Vector4Example{0};
    // The empty braces give the enum a defined starting value, which a plain declaration would
    // not.
    EExampleEnum EnumExample{};
    engine::Ref<engine::Object> ObjectRefExample;
};
using ExampleStructList = SerializableList<ExampleContent>;  // in a scene, "|" stands between an entry's fields
using ExampleTable = DataTable<ExampleContent>;              // its rows are written the same way

// Arrays of plain values, of the enum above and of engine objects, side by side.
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

private:
    static const engine::Class<ArrayShowcase> listed;
};

// StringEnumDictionary is declared inside the class, as no other class here uses it; its arguments
// are the key type and then the value type.
class DictionaryShowcase : public engine::Component {
public:
    using StringEnumDictionary = SerializableDictionary<std::string, EExampleEnum>;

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

private:
    static const engine::Class<DictionaryShowcase> listed;
};

// Holds the element types of ArrayShowcase except quaternions.
class ListShowcase : public engine::Component {
public:
    BoolList BoolListExample;
    IntList IntListExample;
    FloatList FloatListExample;
    StringList StringListExample;
    ExampleEnumList EnumListExample;
    Vector2List Vector2ListExample;
    Vector3List Vecctor3ListExample;
    Vector4List Vector4ListExample;
    ColorList ColorListExample;
    SceneObjectList SceneObjectListExample;
    TransformList TransformListExample;
    Rigidbody2DList Rigidbody2DListExample;
    RigidbodyList RigidbodyListExample;
    SpriteList SpriteListExample;
    TextureList TextureListExample;
    MaterialList MaterialListExample;

private:
    static const engine::Class<ListShowcase> listed;
};

// ExampleEnumQueue shows the step for a type of one's own: the alias made above is used just like
// the ready ones.
class QueueShowcase : public engine::Component {
public:
    BoolQueue BoolQueueExample;
    IntQueue IntQueueExample;
    FloatQueue FloatQueueExample;
    StringQueue StringQueueExample;
    ExampleEnumQueue EnumQueueExample;
    Vector2Queue Vector2QueueExample;
    Vector3Queue Vecctor3QueueExample;
    Vector4Queue Vector4QueueExample;
    ColorQueue ColorQueueExample;
    SceneObjectQueue SceneObjectQueueExample;
    TransformQueue TransformQueueExample;
    Rigidbody2DQueue Rigidbody2DQueueExample;
    RigidbodyQueue RigidbodyQueueExample;
    SpriteQueue SpriteQueueExample;
    TextureQueue TextureQueueExample;
    MaterialQueue MaterialQueueExample;

private:
    static const engine::Class<QueueShowcase> listed;
};

// Has the members of QueueShowcase with stacks in place of queues.
class StackShowcase : public engine::Component {
public:
    BoolStack BoolStackExample;
    IntStack IntStackExample;
    FloatStack FloatStackExample;
    StringStack StringStackExample;
    ExampleEnumStack EnumStackExample;
    Vector2Stack Vector2StackExample;
    Vector3Stack Vecctor3StackExample;
    Vector4Stack Vector4StackExample;
    ColorStack ColorStackExample;
    SceneObjectStack SceneObjectStackExample;
    TransformStack TransformStackExample;
    Rigidbody2DStack Rigidbody2DStackExample;
    RigidbodyStack RigidbodyStackExample;
    SpriteStack SpriteStackExample;
    TextureStack TextureStackExample;
    MaterialStack MaterialStackExample;

private:
    static const engine::Class<StackShowcase> listed;
};

// The names tell how an editor would show each field. None of that counts in the running game.
class DecorativeAttributeShowcase : public engine::Component {
public:
    // These are ordinary members. The class itself neither checks the sign of
    // ImCannotBeNegativeValue nor stops code from writing ImNotEditable.
    StringArray ImFixedSizeArrayToEnum;
    BoolArray ImEnumFlagButBoolArray;
    EExampleEnum ImEnumButton{};
    int ImIndentedYeah = 0;
    int MyNameIsNotTheSame = 0;
    float ImCanBeIncreased = 0;
    float ImCannotBeNegativeValue = 0;
    float IHaveNoLabel = 0;
    bool ImNotEditable = false;

private:
    static const engine::Class<DecorativeAttributeShowcase> listed;
};

// Three kinds of element in one place: references to components, enum values and structs held by
// value.
class HowToMakeYourOwnCustomTypeList : public engine::Component {
public:
    ExampleClassList CustomClassList;
    ExampleEnumList CustomEnumList;
    ExampleStructList CustomStructList;

    void ShowCustomArray();  // in the log

private:
    static const engine::Class<HowToMakeYourOwnCustomTypeList> listed;
};

// The rows belong to the component, so there is no reference to test before they are read.
class HowToMakeYourOwnCustomTypeTable : public engine::Component {
public:
    ExampleTable TableExample;

    void AccessElementOfExampleTable();  // reads every row

private:
    static const engine::Class<HowToMakeYourOwnCustomTypeTable> listed;
};

// ---- a table from its row type to its reader

struct MyQuestData {
    std::string Requester;
    std::string QuestTitle;
    // The two rewards differ in type: ExpReward can hold a fraction, GoldReward only whole
    // numbers.
    float ExpReward = 0;
    int GoldReward = 0;
    engine::Colour UIColor;
    std::string Description;
};
// The names used later are the row type's with an ending: MyQuestDataObject for the asset below
// and MyQuestDataTable in ShowTable.
TABLE_CLASSES(MyQuestData);

class YourDataTableReference : public engine::Component {
public:
    // May be unset, so ShowTable tests it before it touches the rows.
    engine::AssetRef<MyQuestDataObject> DataTableFile;

    void ShowTable();  // in the log

private:
    static const engine::Class<YourDataTableReference> listed;
};

}  // namespace VeskoEngine::Examples
