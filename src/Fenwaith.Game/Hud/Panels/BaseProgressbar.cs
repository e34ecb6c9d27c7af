namespace Fenwaith.Game;

/// <summary>Shows how far the bases of both teams have been captured. All its visible parts are in the first child of its node.</summary>
public sealed partial class BaseProgressbar : Component
{
    private static readonly Color _warningColor = new(1, 0, 0);
    private Color _normalColor;
    private bool _isOwnBaseAttacked;

    /// <summary>The part of the own team's base that hasn't been captured. Full while nobody is capturing the base.</summary>
    public required Gauge OwnProgress { get; init; }
    public required Gauge EnemyProgress { get; init; }

    /// <summary>Shows how much of the base named by <see cref="StatusLabel"/> has been captured, in percent.</summary>
    public Label? PercentLabel { get; init; }

    /// <summary>An image that turns red while the base of the player's team is being captured.</summary>
    public required Widget WarningImage { get; init; }

    /// <summary>Says which team's base is being captured. If both are, it mentions the base of the player's team.</summary>
    public Label? StatusLabel { get; init; }

    public bool IsVisible { get => Node.Child(0).IsOn; set => Node.Child(0).IsOn = value; }

    public override void OnCreated() => _normalColor = WarningImage.Color;

    /// <param name="remainingFraction">The part of the base that hasn't been captured.</param>
    public void ShowProgress(bool isEnemyBase, float remainingFraction)
    {
        (isEnemyBase ? EnemyProgress : OwnProgress).Fill = remainingFraction;
        var namedBase = StatusLabel != null && _isOwnBaseAttacked ? OwnProgress : EnemyProgress;
        PercentLabel?.Text = string.Create(CultureInfo.InvariantCulture, $"{(int)((1 - namedBase.Fill) * 100)}%");
    }

    public void ShowAttack(bool isEnemyBase, bool isAttacked)
    {
        if (!isEnemyBase) _isOwnBaseAttacked = isAttacked;
        WarningImage.Color = _isOwnBaseAttacked ? _warningColor : _normalColor;
        StatusLabel?.Text = _isOwnBaseAttacked ? UiText.OurBaseAttacked : UiText.CapturingTheirBase;
    }
}

/// <summary>The capture of bases: a large bar for a player who is capturing the enemy base, and a small one for others.</summary>
public sealed class BaseProgressBars
{
    public required BaseProgressbar Large { get; init; }
    public required BaseProgressbar Small { get; init; }

    public void ShowProgress(bool isEnemyBase, float remainingFraction)
    {
        Large.ShowProgress(isEnemyBase, remainingFraction);
        Small.ShowProgress(isEnemyBase, remainingFraction);
    }

    public void ShowAttack(bool isEnemyBase, bool isAttacked)
    {
        Large.ShowAttack(isEnemyBase, isAttacked);
        Small.ShowAttack(isEnemyBase, isAttacked);
    }

    public void Hide() => Large.IsVisible = Small.IsVisible = false;
}
