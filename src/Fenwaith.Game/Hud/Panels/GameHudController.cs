namespace Fenwaith.Game;

/// <summary>Buttons and gauges of the battle's screen.</summary>
public sealed class GameHudController
{
    public void SetRocketCapacity(int capacity) => StillToCome.Tell(nameof(GameHudController));

    /// <param name="fill">Runs past 1 once the shield is ready.</param>
    public void SetShieldIndicator(float fill) => StillToCome.Tell(nameof(GameHudController));
}
