#pragma once

// A component that has objects below it which are not its own, as a swing has its riders. When that very object is
// destroyed, it may set them down before anything ends.
class Carrier {
public:
    virtual void SetDown() = 0;

protected:
    ~Carrier() = default;
};
