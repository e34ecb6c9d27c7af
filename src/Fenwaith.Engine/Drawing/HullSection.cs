namespace Fenwaith.Engine;

/// <summary>An octagonal cross-section of a vehicle's hull at a given z: a rectangle with its corners cut off.</summary>
public readonly record struct HullSection(float Z, float HalfWidth, float Bottom, float Top, Vector2 TopCut, Vector2 BottomCut)
{
    public HullSection(float z, float halfWidth, float bottom, float top, float cornerCut)
        : this(z, halfWidth, bottom, top, new(cornerCut), new(cornerCut)) { }
}
