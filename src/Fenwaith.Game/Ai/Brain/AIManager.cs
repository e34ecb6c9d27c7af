namespace Fenwaith.Game;

/// <summary>Knows all bots of a battle.</summary>
public sealed class AIManager : Component
{
    /// <summary>None in a battle without bots.</summary>
    public static AIManager? Instance => Scenes.Find<AIManager>("AIManager");

    public void AddAIController(VehicleController tankController, AIController controller) => StillToCome.Tell(nameof(AIManager));
}
