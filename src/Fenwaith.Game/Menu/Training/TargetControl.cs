namespace Fenwaith.Game;

/// <summary>An arrow that bobs over the place to go to.</summary>
public sealed class TargetControl : Component
{
    public required Node arrow { get; init; }

    /// <summary>Metres above its node.</summary>
    public float minY { get; set; } = 6;
    public float maxY { get; set; } = 8;

    /// <summary>Metres a second.</summary>
    public float speed { get; set; } = 2.5f;

    private float _direct = 1;

    public override void Frame()
    {
        var height = arrow.LocalPosition.Y + _direct * speed * Clock.Delta;
        if (height > maxY || height < minY) _direct = height > maxY ? -1 : 1;
        arrow.LocalPosition = arrow.LocalPosition with { Y = Math.Clamp(height, minY, maxY) };
    }
}
