namespace Fenwaith.Game;

/// <summary>Shows something as soon as it has been worked out beside the game, so that nobody waits for it. That begins when its place is first on the screen.</summary>
public sealed class WhenPrepared : Component
{
    public required string Path { get; init; }
    public required Action Show { get; init; }

    public override void Frame()
    {
        if (!IsOnScreen || !Library.IsPrepared(Path)) return;
        IsEnabled = false;
        Show();
    }

    private bool IsOnScreen
    {
        get
        {
            var (one, other) = (Node.Area.Corner(0), Node.Area.Corner(2));
            return MathF.Min(one.X, other.X) < Screen.Width && MathF.Max(one.X, other.X) > 0 && MathF.Min(one.Y, other.Y) < Screen.Height && MathF.Max(one.Y, other.Y) > 0;
        }
    }
}
