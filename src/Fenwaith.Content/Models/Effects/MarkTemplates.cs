namespace Fenwaith.Content;

/// <summary>What vehicles leave on the ground, in the colour of its dust.</summary>
internal static class MarkTemplates
{
    /// <summary>More than fight at the same time, since marks outlast their vehicle.</summary>
    private const int Vehicles = 16;
    private const int PrintPixels = 32;

    private static readonly Color _pressed = ((Color)0x808080).Fade(0.34f);
    private static readonly Lazy<Picture> _print = new(DrawPrint);

    public static Node Tracks()
    {
        ImmutableArray<GroundMarks> trails = [.. Enumerable.Range(0, Vehicles).Select(static _ => new GroundMarks { Places = 60, Seconds = 20, Sight = 90, Tone = _pressed })];
        var tracks = new Node("TrackTrailRenderer") { new TrackTrailRenderer { Trails = trails } };
        foreach (var trail in trails) tracks.Add(new Node("Trail") { trail });
        return tracks;
    }

    public static Node Footprints()
    {
        var prints = new GroundMarks { Places = 200, Seconds = 20, Sight = 60, Tone = _pressed.Fade(1.5f), Picture = _print.Value };
        return new Node("FootPrintManager") { prints, new FootPrintManager { FootTrail = prints } };
    }

    /// <summary>A heel with two toes ahead and a spur behind, as robots have them; soft at the rim.</summary>
    private static Picture DrawPrint()
    {
        var bytes = new byte[4 * PrintPixels * PrintPixels];
        for (var i = 0; i < PrintPixels * PrintPixels; i++)
        {
            var at = new Vector2(MathF.Abs((i % PrintPixels + 0.5f) / PrintPixels - 0.5f), (i / PrintPixels + 0.5f) / PrintPixels);
            var inside = MathF.Max(Box(new(0, 0.52f), new(0.42f, 0.16f)), MathF.Max(Box(new(0.25f, 0.23f), new(0.17f, 0.2f)), Box(new(0, 0.8f), new(0.2f, 0.16f))));
            bytes.AsSpan(4 * i, 3).Fill(255);
            bytes[4 * i + 3] = (byte)(255 * Math.Clamp(0.5f + inside * PrintPixels / 2, 0, 1));

            float Box(Vector2 middle, Vector2 half)
            {
                var room = half - Vector2.Abs(at - middle);
                return MathF.Min(room.X, room.Y);
            }
        }
        return new("footprint", PrintPixels, PrintPixels, bytes);
    }
}
