namespace Fenwaith.Content;

/// <summary>A prop that has been placed on the map.</summary>
internal readonly record struct PlacedProp(Prop Prop, Matrix4x4 Transform)
{
    public Vector2 Position => new(Transform.M41, Transform.M43);
    public float Heading => MathF.Atan2(Transform.M31, Transform.M33);
}
