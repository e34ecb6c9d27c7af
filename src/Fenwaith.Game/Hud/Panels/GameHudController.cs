namespace Fenwaith.Game;

/// <summary>Buttons and gauges of the battle's screen.</summary>
public sealed class GameHudController
{
    /// <summary>The sights are made below these two, one of them for the sniper view.</summary>
    public Node? centerGunSight { get; set; }
    public Node? SniperGunSightParent { get; set; }

    /// <summary>Follows the barrel.</summary>
    public GunSightIndicator? gunSightIndicator { get; set; }

    public void SetRocketCapacity(int capacity) => StillToCome.Tell(nameof(GameHudController));

    /// <param name="fill">Runs past 1 once the shield is ready.</param>
    public void SetShieldIndicator(float fill) => StillToCome.Tell(nameof(GameHudController));
}
