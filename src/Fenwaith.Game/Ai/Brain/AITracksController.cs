namespace Fenwaith.Game;

/// <summary>Drives a bot's vehicle where its brain wants to go.</summary>
public sealed class AITracksController : Component
{
    public void SetUp(TrackController drive) => StillToCome.Tell(nameof(AITracksController));
}
