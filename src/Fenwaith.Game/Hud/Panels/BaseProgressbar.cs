namespace Fenwaith.Game;

/// <summary>Shows how far the bases of both teams have been captured. All its visible parts are in the first child of its node.</summary>
public sealed class BaseProgressbar : Component
{
    private static readonly Color WarrningColor = new(1, 0, 0);

    private Color BasicColor;
    private bool MyBaseCaptured, EnemyBaseCaptured;

    /// <summary>The part of the own team's base that hasn't been captured. Full while nobody is capturing the base.</summary>
    public required Gauge MyProgress { get; init; }
    public required Gauge EnemyProgress { get; init; }

    /// <summary>Shows how much of the base named by <see cref="StatusLabel"/> has been captured, in percent.</summary>
    public Label? Percents { get; init; }

    /// <summary>An image that turns red while the base of the player's team is being captured.</summary>
    public Widget? WarrningImage { get; init; }

    /// <summary>Says which team's base is being captured. If both are, it mentions the base of the player's team.</summary>
    public Label? StatusLabel { get; init; }
    public bool ShowNow { get; private set; }

    public override void OnCreated()
    {
        if (WarrningImage != null) BasicColor = WarrningImage.Color;
    }

    public void SetMyProgressbar(float progress) => Set(MyProgress, progress);
    public void SetEnemyProgressbar(float progress) => Set(EnemyProgress, progress);
    public void ActivateProgressbar() => Node.Child(0).IsOn = ShowNow = true;
    public void DeactivateProgressbar() => Node.Child(0).IsOn = ShowNow = false;
    public void SetWarrningAsMyBaseCaptured() => ShowWarning(isOwnBaseAttacked: true, EnemyBaseCaptured);
    public void DeactivateWarrningMyBaseCaptured() => ShowWarning(isOwnBaseAttacked: false, EnemyBaseCaptured);
    public void SetWarrningAsEnemyBaseCaptured() => ShowWarning(MyBaseCaptured, isEnemyBaseAttacked: true);
    public void DeactivateWarrningEnemyBaseCapture() => ShowWarning(MyBaseCaptured, isEnemyBaseAttacked: false);

    private void Set(Gauge gauge, float progress)
    {
        gauge.Fill = progress;
        var shownGauge = StatusLabel != null && MyBaseCaptured ? MyProgress : EnemyProgress;
        Percents?.Text = string.Create(CultureInfo.InvariantCulture, $"{(int)((1 - shownGauge.Fill) * 100)}%");
    }

    private void ShowWarning(bool isOwnBaseAttacked, bool isEnemyBaseAttacked)
    {
        MyBaseCaptured = isOwnBaseAttacked;
        EnemyBaseCaptured = isEnemyBaseAttacked;
        WarrningImage?.Color = isOwnBaseAttacked ? WarrningColor : BasicColor;
        StatusLabel?.Text = isOwnBaseAttacked ? UiText.OurBaseAttacked : UiText.CapturingTheirBase;
    }
}
