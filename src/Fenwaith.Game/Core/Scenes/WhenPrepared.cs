namespace Fenwaith.Game;

/// <summary>Shows something as soon as it has been worked out beside the game, so that nobody waits for it.</summary>
public sealed class WhenPrepared : Component
{
    public required string Path { get; init; }
    public required Action Show { get; init; }

    public override void Frame()
    {
        if (!Library.IsPrepared(Path)) return;
        IsEnabled = false;
        Show();
    }
}
