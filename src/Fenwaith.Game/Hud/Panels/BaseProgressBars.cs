namespace Fenwaith.Game;

/// <summary>
/// The progress bars for the capture of bases. The large one is for a player who is capturing the enemy base, and the small one for everyone
/// else.
/// </summary>
public sealed class BaseProgressBars
{
    public required BaseProgressbar Large { get; init; }
    public required BaseProgressbar Small { get; init; }

    /// <inheritdoc cref="BaseProgressbar.ShowProgress"/>
    public void ShowProgress(bool isEnemyBase, float remainingFraction)
    {
        Large.ShowProgress(isEnemyBase, remainingFraction);
        Small.ShowProgress(isEnemyBase, remainingFraction);
    }

    /// <inheritdoc cref="BaseProgressbar.ShowAttack"/>
    public void ShowAttack(bool isEnemyBase, bool isAttacked)
    {
        Large.ShowAttack(isEnemyBase, isAttacked);
        Small.ShowAttack(isEnemyBase, isAttacked);
    }

    public void Hide() => Large.IsVisible = Small.IsVisible = false;
}
