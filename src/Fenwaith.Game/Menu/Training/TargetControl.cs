namespace Fenwaith.Game;

/// <summary>An arrow that bobs over the place to go to.</summary>
public sealed class TargetControl : Component
{
    /// <summary>A metre at the farthest target is that high on the screen. One behind the player has no height there.</summary>
    private const float FewestUnits = 4;

    public required Node arrow { get; init; }

    /// <summary>Metres above its node.</summary>
    public float minY { get; set; } = 6;
    public float maxY { get; set; } = 8;

    /// <summary>Metres a second.</summary>
    public float speed { get; set; } = 2.5f;

    /// <summary>Units of the screen that it leaves free below itself, where what it points at has a name.</summary>
    public float RoomForName { get; init; }

    private float _height, _direct = 1;

    public override void Frame()
    {
        _height += _direct * speed * Clock.Delta;
        if (_height > maxY || _height < minY) _direct = _height > maxY ? -1 : 1;
        _height = Math.Clamp(_height, minY, maxY);
        arrow.LocalPosition = arrow.LocalPosition with { Y = _height + RoomForName * MetresPerUnit() };
    }

    private float MetresPerUnit()
    {
        if (Scenes.MainCamera is not { } camera) return 0;
        var units = camera.ToScreen(Node.Position + Vector3.UnitY).Y - camera.ToScreen(Node.Position).Y;
        return 1 / MathF.Max(units, FewestUnits);
    }
}
