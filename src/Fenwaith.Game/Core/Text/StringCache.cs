namespace Fenwaith.Game;

/// <summary>Caches formatted text for labels that change constantly, such as the frame rate.</summary>
public sealed class StringCache
{
    private const string FpsLabel = "FPS ";
    private const int fpsCacheMax = 70, MaxCachedTenths = 110;

    private readonly string[] _fpsTexts = [.. Enumerable.Range(0, fpsCacheMax).Select(FormatFps)];
    private readonly string[] _tenthsTexts = [.. Enumerable.Range(0, MaxCachedTenths).Select(FormatTenths)];

    public static StringCache Instance { get; } = new();

    public string GetFPS(int fps) => fps is >= 0 and < fpsCacheMax ? _fpsTexts[fps] : FormatFps(fps);
    public string GetInt(int number) => number.ToString(CultureInfo.InvariantCulture);

    /// <summary>Formats a countdown with one decimal.</summary>
    public string FormatCountdown(float seconds)
    {
        var tenths = (int)MathF.Round(seconds * 10);
        return tenths is >= 0 and < MaxCachedTenths ? _tenthsTexts[tenths] : FormatTenths(tenths);
    }

    private static string FormatTenths(int tenths) => (tenths / 10f).ToString("F1", CultureInfo.InvariantCulture);
    private static string FormatFps(int fps) => string.Create(CultureInfo.InvariantCulture, $"{FpsLabel}{fps}");
}
