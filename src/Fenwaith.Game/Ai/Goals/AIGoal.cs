namespace Fenwaith.Game;

/// <summary>
/// A bot's long-term task. It decides where the bot goes while no enemy is in sight, and how far a fight may lead it away. How the bot
/// fights is up to the rules, which alone lead a bot without a goal.
/// </summary>
public abstract class AIGoal
{
    public enum RequestReason { Waiting, TargetReached, EnemyVisible, HitByEnemy }

    protected AIController aiController { get; private set; } = null!;

    internal void Begin(AIController bot)
    {
        aiController = bot;
        Activated();
    }

    protected virtual void Activated() { }

    /// <summary>Asks the goal what the bot should do, when it has nothing to do or something has happened.</summary>
    public abstract void RequestCommand(RequestReason reason);

    /// <summary>Replaces a destination that is too far away from the bot's task by a nearer one.</summary>
    public virtual Vector3 Keep(Vector3 place) => place;

    protected static Vector3 Keep(Vector3 place, Vector3 middle, float metres)
    {
        var way = place - middle;
        return way.Length() <= metres ? place : middle + Vector3.Normalize(way) * metres;
    }
}
