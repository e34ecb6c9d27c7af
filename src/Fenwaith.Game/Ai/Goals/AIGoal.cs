namespace Fenwaith.Game;

/// <summary>
/// What a bot is there for besides the next fight. It says where the bot goes while nobody is in sight, and how far a fight may lead
/// it away; how it fights remains a matter of the rules. Who has no goal is led by these alone.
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

    /// <summary>The bot wants to know what to do.</summary>
    public abstract void RequestCommand(RequestReason reason);

    /// <summary>Where it goes instead of a place that is too far from what it is there for.</summary>
    public virtual Vector3 Keep(Vector3 place) => place;

    protected static Vector3 Keep(Vector3 place, Vector3 middle, float metres)
    {
        var way = place - middle;
        return way.Length() <= metres ? place : middle + Vector3.Normalize(way) * metres;
    }
}
