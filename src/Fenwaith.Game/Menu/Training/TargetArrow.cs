namespace Fenwaith.Game;

public class TargetArrow : Component
{
    private const float MinUnitsPerMetre = 4; // avoids a division by zero behind the camera

    private float _arrowHeight, _arrowDirection = 1;

    public required Node Arrow { get; init; }

    /// <summary>Lowest position of the arrow, in metres above its node.</summary>
    public float MinHeight { get; set; } = 6;
    /// <summary>Highest position of the arrow, in metres above its node.</summary>
    public float MaxHeight { get; set; } = 8;
    public float Speed { get; set; } = 2.5f;

    /// <summary>Space for the target's name below the arrow, in screen units.</summary>
    public float NameHeight { get; init; }

    public override void OnFrame()
    {
        _arrowHeight += _arrowDirection * Speed * Clock.Delta;
        if (_arrowHeight > MaxHeight || _arrowHeight < MinHeight) _arrowDirection = _arrowHeight > MaxHeight ? -1 : 1;
        _arrowHeight = Math.Clamp(_arrowHeight, MinHeight, MaxHeight);
        Arrow.LocalPosition = Arrow.LocalPosition with { Y = _arrowHeight + NameHeight * GetMetresPerUnit() };
    }

    private float GetMetresPerUnit()
    {
        if (Scenes.MainCamera is not { } camera) return 0;
        var unitsPerMetre = camera.ToScreen(Node.Position + Vector3.UnitY).Y - camera.ToScreen(Node.Position).Y;
        return 1 / MathF.Max(unitsPerMetre, MinUnitsPerMetre);
    }
}
