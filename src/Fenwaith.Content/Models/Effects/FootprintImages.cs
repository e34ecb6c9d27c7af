namespace Fenwaith.Content;

/// <summary>Draws the footprints of robots.</summary>
internal static class FootprintImages
{
    private const int Pixels = 32;

    public static Picture Draw(FootPrintEnum kind)
    {
        var parts = GetParts(kind);
        var bytes = new byte[4 * Pixels * Pixels];
        for (var i = 0; i < Pixels * Pixels; i++)
        {
            var (column, row) = (i % Pixels + 0.5f, i / Pixels + 0.5f);
            var position = new Vector2(MathF.Abs(column / Pixels - 0.5f), row / Pixels);
            var edgeDistance = parts.Max(part => GetSmallerSide(part.HalfSize - Vector2.Abs(position - part.Centre)));
            bytes.AsSpan(4 * i, 3).Fill(255);
            bytes[4 * i + 3] = (byte)(255 * Math.Clamp(0.5f + edgeDistance * Pixels / 2, 0, 1));
        }
        return new($"footprint {kind}", Pixels, Pixels, bytes);

        static float GetSmallerSide(Vector2 size) => MathF.Min(size.X, size.Y);
    }

    /// <summary>Returns the parts of a footprint. X is the distance from its centre line, and y runs from the toes to the heel.</summary>
    private static (Vector2 Centre, Vector2 HalfSize)[] GetParts(FootPrintEnum kind) => kind switch
    {
        FootPrintEnum.ThreeFingers =>
        [
            (new(0.25f, 0.23f), new(0.17f, 0.2f)),
            (new(0, 0.52f), new(0.42f, 0.16f)),
            (new(0, 0.8f), new(0.2f, 0.16f)),
        ],
        FootPrintEnum.FourFingers =>
        [
            (new(0, 0.23f), new(0.12f, 0.2f)),
            (new(0.33f, 0.23f), new(0.12f, 0.2f)),
            (new(0, 0.52f), new(0.42f, 0.16f)),
            (new(0, 0.8f), new(0.2f, 0.16f)),
        ],
        _ =>
        [
            (new(0, 0.14f), new(0.44f, 0.1f)),
            (new(0, 0.38f), new(0.46f, 0.1f)),
            (new(0, 0.62f), new(0.46f, 0.1f)),
            (new(0, 0.86f), new(0.44f, 0.1f)),
        ],
    };
}
