#pragma once

// The running tweens. Only the frame and the pool use this.
namespace engine {

class Object;

namespace Tweens {
void Advance();
void StopBelow(const Object& root);  // those of its whole tree, but for kept ones, which begin anew with it
void Clear();
}  // namespace Tweens

}  // namespace engine
