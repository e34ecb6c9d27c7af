namespace Fenwaith.Game;

/// <summary>Something that a bot does for a while, such as firing at an enemy. Updated ten times a second.</summary>
public abstract class AICommand
{
    public enum Status { Inactive, Active, Finished }

    public Status status { get; private set; }
    public bool IsFinished => status == Status.Finished;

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
