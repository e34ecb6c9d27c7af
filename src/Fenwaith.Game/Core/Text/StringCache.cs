namespace Fenwaith.Game;

/// <summary>Cached texts for labels that change constantly.</summary>
public sealed class StringCache
{
    private const string FpsLabel = "FPS ";
    private const int fpsCacheMax = 70, TenthsCacheMax = 110;

    private readonly string[] _fps = [.. Enumerable.Range(0, fpsCacheMax).Select(Fps)];
    private readonly string[] _tenths = [.. Enumerable.Range(0, TenthsCacheMax).Select(Tenths)];

    public static StringCache Instance { get; } = new();

    public string GetFPS(int fps) => fps is >= 0 and < fpsCacheMax ? _fps[fps] : Fps(fps);
    public string GetInt(int i) => i.ToString(CultureInfo.InvariantCulture);

    /// <summary>Formats a countdown with one decimal.</summary>
    public string GetTenths(float number)
    {
        var tenths = (int)MathF.Round(number * 10);
        return tenths is >= 0 and < TenthsCacheMax ? _tenths[tenths] : Tenths(tenths);
    }

    private static string Tenths(int tenths) => (tenths / 10f).ToString("F1", CultureInfo.InvariantCulture);
    private static string Fps(int fps) => string.Create(CultureInfo.InvariantCulture, $"{FpsLabel}{fps}");
}
