namespace Fenwaith.Game;

/// <summary>Ready texts for labels that change all the time.</summary>
public sealed class StringCache
{
    private const string FpsLabel = "FPS ";
    private const int fpsCacheMax = 70;

    private readonly string[] _fps = [.. Enumerable.Range(0, fpsCacheMax).Select(Fps)];

    public static StringCache Instance { get; } = new();

    public string GetFPS(int fps) => fps is >= 0 and < fpsCacheMax ? _fps[fps] : Fps(fps);
    public string GetInt(int i) => i.ToString(CultureInfo.InvariantCulture);

    private static string Fps(int fps) => string.Create(CultureInfo.InvariantCulture, $"{FpsLabel}{fps}");
}
