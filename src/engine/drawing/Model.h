#pragma once
#include <functional>
#include <string>

#include "engine/drawing/Mesh.h"

namespace pugi {
class xml_node;
}

namespace engine {

class Object;

// A model is written down as the bodies it consists of, front towards z:
//
//     <model shadow="true">
//         <box size="1.25 0.4 1.85" at="0 0.6 0" colour="#3f78c9" bevel="0.05"/>
//         <cylinder top="0.1" bottom="0.12" height="1.3" sides="10" at="0 0.22 0.95" turn="90 0 0" colour="#2a313c"/>
//         <ball radius="0.2" detail="1" at="0 1.3 0" scale="1 0.8 1" colour="#9fe8ff" glow="1"/>
//         <ring radius="0.3" tube="0.05" colour="#9fe8ff"/>
//         <plate corners="0 1, 1 0, 0 -1, -1 0" depth="0.2" peak="0.1" colour="#ffc23d"/>    upright, around 0 0
//         <star radius="1" inner="0.5" points="5" depth="0.2" peak="0.1" colour="#ffc23d"/>
//         <disc radius="8" sides="12" colour="#9fc47a"/>
//         <polygon corners="0 0, 4 1, 2 5" colour="#9fc47a"/>
//         <road way="-23 7.6, 13 7.6, 13 3.1" width="2.1" colour="#d9c8a2"/>
//         <trail way="0 0, 4 1, 2 5" width="2" colour="#4f93a3"/>    a road with round bends and ends
//         <gravel way="0 0, 4 1, 2 5" width="1.4" every="0.8" radius="0.2" colour="#c4a878"/>    stones strewn on one
//     </model>
//
// The last five lie on the ground; `at` lifts them over one another. What turns by itself, such as a turret,
// is an object of its own with its own model.
using ReportMistake = std::function<void(pugi::xml_node element, const std::string& text)>;

AssetRef<Mesh> ReadModel(pugi::xml_node model, const ReportMistake& report);

// Gives the object a renderer with this model. No hook runs.
void AddModel(Object& object, pugi::xml_node model, const ReportMistake& report);

}  // namespace engine
