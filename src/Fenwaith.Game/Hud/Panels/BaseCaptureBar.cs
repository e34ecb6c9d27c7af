namespace Fenwaith.Game;

/// <summary>Shows how much is left of the bases of both teams while one is being captured.</summary>
public class BaseCaptureBar : Component
{
    private static readonly Color _warningColor = new(1, 0, 0);
    private Color _normalColor;
    private bool _isOwnBaseAttacked;

    public required Node Panel { get; init; }

    /// <summary>The part of the own team's base that hasn't been captured. Full while nobody is capturing the base.</summary>
    public required Gauge OwnProgress { get; init; }
    public required Gauge EnemyProgress { get; init; }

    /// <summary>Shows how much of one of the bases has been captured, in percent.</summary>
    public Label? PercentLabel { get; init; }

    /// <summary>An image that turns red while the base of the player's team is being captured.</summary>
    public required Widget WarningImage { get; init; }

    /// <summary>Says which team's base is being captured. If both are, it mentions the base of the player's team.</summary>
    public Label? StatusLabel { get; init; }

    public bool IsVisible { get => Panel.IsOn; set => Panel.IsOn = value; }

    /// <summary>The base that the status names. Without a status, the player is capturing the enemy's.</summary>
    private Gauge NamedBase => StatusLabel != null && _isOwnBaseAttacked ? OwnProgress : EnemyProgress;

    public override void OnCreated() => _normalColor = WarningImage.Color;

    /// <param name="remainingFraction">The part of the base that hasn't been captured.</param>
    public void ShowProgress(bool isEnemyBase, float remainingFraction)
    {
        (isEnemyBase ? EnemyProgress : OwnProgress).Fill = remainingFraction;
        var capturedPercent = (int)((1 - NamedBase.Fill) * 100);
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

/// <summary>The two forms of the bar: a large one for a player who is capturing the enemy's base, and a small one for all others.</summary>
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
