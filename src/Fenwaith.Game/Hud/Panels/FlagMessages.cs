namespace Fenwaith.Game;

/// <summary>Messages about the teams' flags. Each is shown for a few seconds.</summary>
public sealed class FlagMessages : Component
{
    private const float DisplaySeconds = 3;

    public required Node BringFlagHome { get; init; }

    /// <summary>Says that the player has to recover their own flag before the enemy's flag counts.</summary>
    public required Node OwnFlagMissing { get; init; }
    public required Node OwnFlagReturned { get; init; }
    public required Node OwnFlagTaken { get; init; }
    public required Node EnemyFlagTaken { get; init; }

    public void ShowBriefly(Node message)
    {
        message.IsOn = true;
        RunAfter(DisplaySeconds, () => message.IsOn = false);
    }

    public void HideAll()
    {
        foreach (var message in (ReadOnlySpan<Node>)[BringFlagHome, OwnFlagMissing, OwnFlagReturned, OwnFlagTaken, EnemyFlagTaken])
            message.IsOn = false;
    }
}
