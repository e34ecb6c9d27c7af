namespace Fenwaith.Game;

/// <summary>Ignores small movements of a finger.</summary>
/// <param name="Size">Movements smaller than this are ignored.</param>
/// <param name="IsSubtracted">Whether larger movements are measured from the edge of the dead zone.</param>
internal readonly record struct DeadZone(Vector2 Size, bool IsSubtracted)
{
    public Vector2 Apply(Vector2 movement) => new(Apply(Size.X, movement.X), Apply(Size.Y, movement.Y));

    private float Apply(float threshold, float value)
    {
        var magnitude = MathF.Abs(value);
        if (magnitude < threshold) return 0;
        return IsSubtracted ? MathF.Sign(value) * (magnitude - threshold) / (1 - threshold) : value;
    }
}
