namespace Fenwaith.Game;

/// <summary>When the game quits, logs how long it has been running.</summary>
public sealed class QuitAppController : Component
{
    public override void OnCreated() => App.Quitting += LogQuitTime;
    public override void OnDestroyed() => App.Quitting -= LogQuitTime;

    private static void LogQuitTime() =>
        Log.Info(string.Create(CultureInfo.InvariantCulture, $"Application ending after {Clock.RealTime:0} seconds"));
}
