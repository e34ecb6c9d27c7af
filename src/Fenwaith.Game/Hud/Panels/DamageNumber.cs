namespace Fenwaith.Game;

/// <summary>A damage number beside a vehicle's label. It adds up quick hits, and fades after the last one.</summary>
public class DamageNumber : Component
{
    // Seconds after the last hit until the number has shrunk to its normal size, begins to fade, and disappears
    private const float ShrinkSeconds = 0.14f, OpaqueSeconds = 0.8f, VisibleSeconds = 1.3f;

    // Distances in metres between which the font size decreases
    private const float NearDistance = 50, FarDistance = 160;

    private const int MaxRows = 8; // an important number moves up by at most this many rows to find a free one
    private const float LabelGap = 12; // between the vehicle's label and the number
    private const float BackgroundMargin = 5; // to the left and right of the number
    private const float BackgroundOpacity = 0.6f;

    private readonly DamageSum _damage = new();

    public required Label Text { get; init; }

    /// <summary>Dark background for small numbers, which would be hard to read on snow.</summary>
    public RoundedPanel? Background { get; init; }

    /// <summary>Font size over nearby vehicles. With the distance, it decreases to <see cref="FarFontSize"/>.</summary>
    public int NearFontSize { get; init; } = 15;
    public int FarFontSize { get; init; } = 12;

    /// <summary>The factor by which a hit enlarges the number, which then shrinks to its normal size.</summary>
    public float InitialScale { get; init; } = 1;

    /// <summary>Pixels per second by which the number rises after the first hit. Then it stays at the top.</summary>
    public float RiseSpeed { get; init; }

    /// <summary>Whether the number is to the left of the vehicle's label, and not to the right.</summary>
    public bool IsOnLeft { get; init; }

    /// <summary>Whether the number moves up if its position is taken. Others are hidden instead.</summary>
    public bool IsImportant { get; init; }

    internal bool IsAnimating => Clock.Now < _damage.LastHitTime + VisibleSeconds;

    private float RiseHeight => RiseSpeed * VisibleSeconds;
    private Vector2 Size => Text.TextSize + new Vector2(Background == null ? 0 : 2 * BackgroundMargin, 0);

    internal void Add(int damage)
    {
        _damage.Add(damage, Clock.Now);
        Text.Text = "-" + StringCache.Instance.GetInt(_damage.Total);
    }

    /// <summary>Places the number beside a label, if there is room for it, and animates it.</summary>
    /// <param name="labelPoint">The vehicle's label point: X and Y in pixels, and its distance in metres.</param>
    internal void Place(Vector3 labelPoint, OverheadLabel label, ScreenAreas takenAreas)
    {
        SetFontSize(distance: labelPoint.Z);
        var size = Size;
        var areaSize = size with { Y = size.Y + RiseHeight }; // includes the area into which the number will rise
        var areaCentre = FindAreaBesideLabel(labelPoint, label, size);
        if (IsImportant) areaCentre = FindFreeRow(areaCentre, areaSize, rowHeight: size.Y, takenAreas);
        Node.IsOn = IsImportant || !takenAreas.IsTaken(areaCentre, areaSize);
        if (!Node.IsOn) return;

        takenAreas.Take(areaCentre, areaSize);
        Animate(startPosition: areaCentre with { Y = areaCentre.Y - RiseHeight / 2 });
    }

    private void SetFontSize(float distance)
    {
        var distanceFraction = Math.Clamp((distance - NearDistance) / (FarDistance - NearDistance), 0, 1);
        Text.FontSize = (int)float.Lerp(NearFontSize, FarFontSize, distanceFraction);
    }

    private Vector3 FindAreaBesideLabel(Vector3 labelPoint, OverheadLabel label, Vector2 size)
    {
        var labelHalfWidth = label.GetHalfWidth(height: size.Y / 2 + RiseHeight);
        var distance = labelHalfWidth + LabelGap + size.X / 2;
        var x = labelPoint.X + (IsOnLeft ? -distance : distance);
        return new(MathF.Round(x), labelPoint.Y + LabelPlacement.LabelOffset + RiseHeight / 2, 0);
    }

    /// <summary>Moves an area up until nothing overlaps it, but not farther than a few rows.</summary>
    private static Vector3 FindFreeRow(Vector3 position, Vector2 size, float rowHeight, ScreenAreas takenAreas)
    {
        for (var row = 0; row < MaxRows && takenAreas.IsTaken(position, size); row++) position.Y += rowHeight;
        return position;
    }

    /// <summary>The number rises after the first hit. Each hit enlarges it briefly, and makes it opaque again.</summary>
    private void Animate(Vector3 startPosition)
    {
        var secondsSinceHit = (float)(Clock.Now - _damage.LastHitTime);
        var secondsSinceFirstHit = (float)(Clock.Now - _damage.FirstHitTime);
        var riseOffset = RiseSpeed * MathF.Min(secondsSinceFirstHit, VisibleSeconds);
        Node.Position = startPosition with { Y = MathF.Round(startPosition.Y + riseOffset) };

        var isShrinking = secondsSinceHit < ShrinkSeconds;
        var scale = isShrinking ? float.Lerp(InitialScale, 1, secondsSinceHit / ShrinkSeconds) : 1;
        Node.LocalScale = new(scale);

        var isFading = secondsSinceHit >= OpaqueSeconds;
        var opacity = isFading ? (VisibleSeconds - secondsSinceHit) / (VisibleSeconds - OpaqueSeconds) : 1;
        SetOpacity(opacity);
        Background?.Node.Area.Size = Size;
    }

    private void SetOpacity(float opacity)
    {
        Text.Color = Text.Color with { A = opacity };
        Background?.Color = Background.Color with { A = BackgroundOpacity * opacity };
    }
}
