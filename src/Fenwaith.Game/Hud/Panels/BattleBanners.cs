namespace Fenwaith.Game;

/// <summary>The large banners that announce the start and the result of a battle.</summary>
public sealed class BattleBanners
{
    public required Node Start { get; init; }
    public required Node Draw { get; init; }
    public required ResultBanner Victory { get; init; }
    public required ResultBanner Defeat { get; init; }

    /// <param name="isDecidedByObjective">Whether a captured flag or base decided the battle.</param>
    public void ShowResult(GameResultEnum result, bool isDecidedByObjective)
    {
        Start.IsOn = Draw.IsOn = Victory.Node.IsOn = Defeat.Node.IsOn = false;
        if (result == GameResultEnum.Victory) Victory.Show(isDecidedByObjective);
        else if (result == GameResultEnum.Defeat) Defeat.Show(isDecidedByObjective);
        else if (result == GameResultEnum.Draw) Draw.IsOn = true;
    }
}

public sealed record ResultBanner(Node Node, Node ObjectiveReason, Node DestructionReason)
{
    public void Show(bool isDecidedByObjective)
    {
        ObjectiveReason.IsOn = isDecidedByObjective;
        DestructionReason.IsOn = !isDecidedByObjective;
        Node.IsOn = true;
    }
}
