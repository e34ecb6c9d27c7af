namespace Fenwaith.Game;

/// <summary>A place on the map that bots like to visit.</summary>
public sealed class AICheckpoint : Component
{
    /// <summary>Radius of the checkpoint in metres. Bots drive to a random point within it.</summary>
    public float Radius { get; set; } = 10;
}
