namespace Fenwaith.Game;

/// <summary>One thing that a bot does, until it has finished. Its brain calls it with each look around.</summary>
public abstract class AICommand
{
    public enum Status { Inactive, Active, Finished }

    public Status status { get; private set; }
    public bool IsFinished => status == Status.Finished;

    /// <summary>Who does it.</summary>
    protected AIController Bot { get; private set; } = null!;

    internal void Begin(AIController bot)
    {
        Bot = bot;
        status = Status.Active;
        OnActivate();
    }

    public void Finish()
    {
        if (IsFinished) return;
        status = Status.Finished;
        OnFinish();
    }

    public abstract void Update();
    protected virtual void OnActivate() { }
    protected virtual void OnFinish() { }
}
