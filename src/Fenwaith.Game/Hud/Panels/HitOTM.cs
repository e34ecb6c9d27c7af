namespace Fenwaith.Game;

/// <summary>
/// What hits in a row take from one vehicle. The sum comes up beside the vehicle's label, and fades after the last of them.
/// </summary>
public sealed class HitOTM : Component
{
    private const float Gathers = 0.9f, Pops = 0.14f, Stays = 0.8f, Ends = 1.3f, Near = 50, Far = 160;
    private const int Rows = 8;

    /// <summary>Units between the number and the sides of its ground.</summary>
    private const float Margin = 5, GroundOpacity = 0.6f;

    private int _sum;
    private double _firstHit, _lastHit = double.NegativeInfinity;

    public required Label guiText { get; init; }

    /// <summary>Dark behind small numbers, which would be lost on snow.</summary>
    public Plate? Ground { get; init; }

    /// <summary>Size of the number over a vehicle that is near, and over a far one.</summary>
    public int NearSize { get; init; } = 15;
    public int FarSize { get; init; } = 12;

    /// <summary>How much larger it is at the moment of a hit.</summary>
    public float Pop { get; init; } = 1;

    /// <summary>Units a second from the first hit on. It stays up there while more of them come.</summary>
    public float Climbs { get; init; }

    /// <summary>1 right of the label, -1 left of it; units between them.</summary>
    public int Side { get; init; } = 1;
    public float BesideLabel { get; init; } = 12;

    /// <summary>It gives way by a row where its place is taken; one that may not do so is left out.</summary>
    public bool IsImportant { get; init; }

    private Vector2 Size => guiText.TextSize + new Vector2(Ground == null ? 0 : 2 * Margin, 0);
    internal bool IsRunning => Clock.Now < _lastHit + Ends;

    internal void Add(int points)
    {
        if (Clock.Now >= _lastHit + Gathers) (_sum, _firstHit) = (0, Clock.Now);
        _sum += points;
        _lastHit = Clock.Now;
        guiText.Text = "-" + StringCache.Instance.GetInt(_sum);
    }

    /// <param name="point">The pixel of the vehicle's label point.</param>
    internal void Place(Vector3 point, OtmLabel label, OtmManager manager)
    {
        guiText.FontSize = (int)float.Lerp(NearSize, FarSize, Math.Clamp((point.Z - Near) / (Far - Near), 0, 1));
        var size = Size;
        var way = Climbs * Ends;
        var room = size with { Y = size.Y + way }; // for the whole way, or it would hop over what it meets there
        var aside = Side * (label.Reach(size.Y / 2 + way) + BesideLabel + size.X / 2);
        var place = new Vector3(MathF.Round(point.X + aside), point.Y + OtmManager.LabelAbove + way / 2, 0);
        if (IsImportant) place = GiveWay(place, room, size.Y, manager);
        Node.IsOn = IsImportant || !manager.IsTaken(place, room);
        if (!Node.IsOn) return;
        manager.Take(place, room);
        ShowFrom(place with { Y = place.Y - way / 2 });
    }

    private static Vector3 GiveWay(Vector3 place, Vector2 room, float rowHeight, OtmManager manager)
    {
        for (var row = 0; row < Rows && manager.IsTaken(place, room); row++) place.Y += rowHeight;
        return place;
    }

    /// <summary>Large at first, then on its way up, and fading in the end.</summary>
    private void ShowFrom(Vector3 start)
    {
        var age = (float)(Clock.Now - _lastHit);
        var climbed = Climbs * MathF.Min((float)(Clock.Now - _firstHit), Ends);
        Node.Position = start with { Y = MathF.Round(start.Y + climbed) };
        Node.LocalScale = new(age < Pops ? float.Lerp(Pop, 1, age / Pops) : 1);
        var opacity = age < Stays ? 1 : (Ends - age) / (Ends - Stays);
        guiText.Color = guiText.Color with { A = opacity };
        if (Ground == null) return;
        Ground.Color = Ground.Color with { A = GroundOpacity * opacity };
        Ground.Node.Area.Size = Size;
    }
}
