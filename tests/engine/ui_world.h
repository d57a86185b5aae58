/*
 * Sets up the UI that the cases share: an emptied world, a canvas, and shorthands to place images,
 * run frames and touch the screen. A case inherits UiWorld as its fixture, so each one begins with
 * its own.
 */
#pragma once
#include <doctest/doctest.h>

#include "engine/core/World.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Input.h"

// A fresh world with one canvas, and a finger.
struct UiWorld {
    UiWorld()
    {
        // Has to come first, as it would take a canvas made before it away again.
        engine::World::Reset();
        canvas = engine::Object::CreateUI("Canvas");
        canvas->Add<engine::Canvas>();
    }

    engine::Object& AddImage(engine::Name name, engine::Vec2 place, engine::Vec2 size, engine::Object* parent = nullptr)
    {
        engine::Object& object = engine::Object::CreateUI(name, parent ? parent : canvas.Get());
        object.SetRect({.anchored = place, .sizeDelta = size});
        object.Add<engine::Image>();
        return object;
    }

    void Frame() { engine::World::Frame(1 / 60.0); }
    void Touch(engine::TouchPhase phase, engine::Vec2 place)
    {
        // Every phase gets a frame of its own, so a tap is seen as a press and then a release.
        engine::Input::Feed(0, phase, place);
        Frame();
    }
    void Tap(engine::Vec2 place)
    {
        Touch(engine::TouchPhase::began, place);
        Touch(engine::TouchPhase::ended, place);
    }

    engine::Ref<engine::Object> canvas;
};
