namespace Fenwaith.Game;

/// <summary>A damage number beside a vehicle's label. It adds up hits in quick succession, and fades after the last one.</summary>
public sealed class HitOTM : Component
{
    private const float SumSeconds = 0.9f, PopSeconds = 0.14f, OpaqueSeconds = 0.8f, VisibleSeconds = 1.3f;
    private const float NearMetres = 50, FarMetres = 160;
    private const int Rows = 8;

    /// <summary>Space to the left and right of the number within its background, in screen units.</summary>
    private const float Margin = 5;
    private const float BackgroundOpacity = 0.6f;

    private int _sum;
    private double _firstHit, _lastHit = double.NegativeInfinity;

    public required Label guiText { get; init; }

    /// <summary>Dark background for small numbers, which would be hard to read on snow.</summary>
    public RoundBox? Background { get; init; }

    /// <summary>Font size over nearby vehicles. With the distance, it decreases to <see cref="FarFontSize"/>.</summary>
    public int NearFontSize { get; init; } = 15;
    public int FarFontSize { get; init; } = 12;

    /// <summary>The number is enlarged by this factor at the moment of a hit, and then shrinks to its normal size.</summary>
    public float InitialScale { get; init; } = 1;

    /// <summary>
    /// How fast the number rises after the first hit, in screen units per second. If more hits follow, it stays at the top.
    /// </summary>
    public float RiseSpeed { get; init; }

    /// <summary>1 if the number is to the right of the label, -1 if it's to the left.</summary>
    public int Side { get; init; } = 1;
    /// <summary>Space between the vehicle's label and the number, in screen units.</summary>
    public float LabelGap { get; init; } = 12;

    /// <summary>Whether the number moves up if its position is already taken. Less important numbers are hidden instead.</summary>
    public bool IsImportant { get; init; }

    private Vector2 Size => guiText.TextSize + new Vector2(Background == null ? 0 : 2 * Margin, 0);
    internal bool IsRunning => Clock.Now < _lastHit + VisibleSeconds;

    internal void Add(int points)
    {
        if (Clock.Now >= _lastHit + SumSeconds) (_sum, _firstHit) = (0, Clock.Now);
        _sum += points;
        _lastHit = Clock.Now;
        guiText.Text = "-" + StringCache.Instance.GetInt(_sum);
    }

    /// <param name="point">Position of the vehicle's label point on the screen, in pixels.</param>
    internal void Place(Vector3 point, OverheadLabel label, OtmManager manager)
    {
        var distanceFraction = Math.Clamp((point.Z - NearMetres) / (FarMetres - NearMetres), 0, 1);
        guiText.FontSize = (int)float.Lerp(NearFontSize, FarFontSize, distanceFraction);
        var size = Size;
        var way = RiseSpeed * VisibleSeconds;
        var room = size with { Y = size.Y + way }; // includes the area into which the number will rise
        var aside = Side * (label.HalfWidthAt(size.Y / 2 + way) + LabelGap + size.X / 2);
        var place = new Vector3(MathF.Round(point.X + aside), point.Y + OtmManager.LabelOffset + way / 2, 0);
        if (IsImportant) place = FindFreeRow(place, room, size.Y, manager);
        Node.IsOn = IsImportant || !manager.IsReserved(place, room);
        if (!Node.IsOn) return;
        manager.ReserveArea(place, room);
        ShowFrom(place with { Y = place.Y - way / 2 });
    }

    private static Vector3 FindFreeRow(Vector3 place, Vector2 room, float rowHeight, OtmManager manager)
    {
        for (var row = 0; row < Rows && manager.IsReserved(place, room); row++) place.Y += rowHeight;
        return place;
    }

    /// <summary>Animates the number. It's enlarged at first, then rises, and fades at the end.</summary>
    private void ShowFrom(Vector3 start)
    {
        var age = (float)(Clock.Now - _lastHit);
        var climbed = RiseSpeed * MathF.Min((float)(Clock.Now - _firstHit), VisibleSeconds);
        Node.Position = start with { Y = MathF.Round(start.Y + climbed) };
        Node.LocalScale = new(age < PopSeconds ? float.Lerp(InitialScale, 1, age / PopSeconds) : 1);
        var opacity = age < OpaqueSeconds ? 1 : (VisibleSeconds - age) / (VisibleSeconds - OpaqueSeconds);
        guiText.Color = guiText.Color with { A = opacity };
        if (Background == null) return;
        Background.Color = Background.Color with { A = BackgroundOpacity * opacity };
        Background.Node.Area.Size = Size;
    }
}
