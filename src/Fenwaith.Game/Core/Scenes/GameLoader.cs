namespace Fenwaith.Game;

/// <summary>Measures how long a battle takes to load.</summary>
public sealed class GameLoader
{
    private static GameLoader? _instance;

    static GameLoader() => GameHost.GameStarting += static () => _instance = null;

    public static GameLoader Instance => _instance ??= new();

    public Timer LoadingTimer { get; } = new();

    public void OnSceneLoadingStarted() => LoadingTimer.Start();
    public void OnSceneLoaded() => LoadingTimer.Stop();

    /// <summary>Loading time of the last battle in seconds, or 0 before the first one.</summary>
    public float GetLoadingDuration() => LoadingTimer.Elapsed;
}
