namespace Fenwaith.Game;

/// <summary>Shows how far the capture of a base has come, with a gauge for each team's base that empties.</summary>
public class BaseCaptureBar : Component
{
    private static readonly Color _warningColor = new(1, 0, 0);

    private Color _normalColor;
    private bool _isOwnBaseAttacked;

    public required Node Panel { get; init; }

    // How much of each team's base hasn't been captured. Full while nobody is capturing the base.
    public required Gauge OwnProgress { get; init; }
    public required Gauge EnemyProgress { get; init; }

    /// <summary>Shows how much of the base that the bar is about has been captured, in percent.</summary>
    public Label? PercentLabel { get; init; }

    /// <summary>An image that turns red while the base of the player's team is being captured.</summary>
    public required Widget WarningImage { get; init; }

    /// <summary>
    /// Says which team's base is being captured, and mentions the own one if both are. Null for the large bar.
    /// </summary>
    public Label? StatusLabel { get; init; }

    public bool IsVisible { get => Panel.IsOn; set => Panel.IsOn = value; }

    /// <summary>Whether the bar is about the own team's base. The large one is always about the enemy's.</summary>
    private bool IsAboutOwnBase => StatusLabel != null && _isOwnBaseAttacked;

    public override void OnCreated() => _normalColor = WarningImage.Color;

    /// <param name="remainingFraction">The part of the base that hasn't been captured.</param>
    public void ShowProgress(bool isEnemyBase, float remainingFraction)
    {
        var changedGauge = isEnemyBase ? EnemyProgress : OwnProgress;
        changedGauge.Fill = remainingFraction;
        var gaugeWithPercent = IsAboutOwnBase ? OwnProgress : EnemyProgress;
        var capturedPercent = (int)((1 - gaugeWithPercent.Fill) * 100);
        PercentLabel?.Text = string.Create(CultureInfo.InvariantCulture, $"{capturedPercent}%");
    }

    /// <summary>Shows that the capture of a base has begun or ended.</summary>
    public void ShowAttack(bool isEnemyBase, bool isAttacked)
    {
        if (!isEnemyBase) _isOwnBaseAttacked = isAttacked;
        WarningImage.Color = _isOwnBaseAttacked ? _warningColor : _normalColor;
        StatusLabel?.Text = _isOwnBaseAttacked ? UiText.OurBaseAttacked : UiText.CapturingTheirBase;
    }
}

/// <summary>A large bar for a player who is capturing the enemy's base, and a small one for all others.</summary>
public sealed class BaseCaptureBars
{
    public required BaseCaptureBar Large { get; init; }
    public required BaseCaptureBar Small { get; init; }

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
