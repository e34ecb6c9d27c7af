namespace Fenwaith.Game;

/// <summary>The brain of a bot.</summary>
public sealed class AIController : Component
{
    public void SetAITrackController() => StillToCome.Tell(nameof(AIController));
    public void StartPlayer() => StillToCome.Tell(nameof(AIController));
}
