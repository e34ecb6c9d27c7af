namespace Fenwaith.Game;

/// <summary>A bot's long-term goal: where the bot goes while no enemy is in sight, and how far a fight may lead it away.</summary>
public abstract class AIGoal
{
    public enum RequestReason { Waiting, TargetReached, EnemyVisible, HitByEnemy }

    protected AIController Bot { get; private set; } = null!;

    internal void Begin(AIController bot)
    {
        Bot = bot;
        Activated();
    }

    protected virtual void Activated() { }

    /// <summary>Makes the goal choose the bot's next command, because the bot is idle or something has happened.</summary>
    public abstract void RequestCommand(RequestReason reason);

    /// <summary>Limits how far a destination can lead the bot away from its goal, such as a flag that it guards.</summary>
    public virtual Vector3 ClampDestination(Vector3 destination) => destination;

    protected static Vector3 ClampDestination(Vector3 destination, Vector3 centre, float maxDistance)
    {
        var offset = destination - centre;
        return offset.Length() <= maxDistance ? destination : centre + Vector3.Normalize(offset) * maxDistance;
    }
}

public static class AIGoalFactory
{
    /// <summary>Creates a goal by its name in <see cref="AISettings"/>. Returns null if the name is unknown.</summary>
    public static AIGoal? CreateByName(string name)
    {
        switch (name)
        {
            case nameof(AIGoal_Guard): return new AIGoal_Guard();
            case nameof(AIGoal_Attack): return new AIGoal_Attack();
            case nameof(AIGoal_Wingman): return new AIGoal_Wingman(humanTankController: null);
            default:
                Log.Error($"Failed to create AIGoal: {name}");
                return null;
        }
    }
}
