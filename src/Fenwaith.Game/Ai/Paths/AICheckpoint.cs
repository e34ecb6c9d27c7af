namespace Fenwaith.Game;

/// <summary>A place on the map that bots like to visit.</summary>
public sealed class AICheckpoint : Component
{
    /// <summary>Metres.</summary>
    public float Radius { get; set; } = 10;
}
