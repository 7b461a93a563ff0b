#pragma once
#include <cstdint>

namespace TQ {

/// What is drawn by how low it stands on the screen: actors and marked pieces of the terrain.
class IVirtualZ {
public:
    virtual bool isDestroy() const = 0; // the orderer drops it
    virtual void UpdateVirtualZ() = 0;  // the key from the present position
    virtual float interval() const = 0; // the depth it takes before the next one
    virtual int32_t virtualZ() const = 0;
    virtual void SetZ(float value) = 0;

protected:
    ~IVirtualZ(); // leaves the order
};

} // namespace TQ
