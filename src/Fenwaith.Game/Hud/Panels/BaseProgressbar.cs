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

    /// <summary>Turns red while the base of the player's team is being captured.</summary>
    public Widget? WarrningImage { get; init; }

    /// <summary>Says which team's base is being captured. If both are, it mentions the base of the player's team.</summary>
    public Label? StatusLabel { get; init; }
    public bool ShowNow { get; private set; }

    public override void Created()
    {
        if (WarrningImage != null) BasicColor = WarrningImage.Color;
    }

    public void SetMyProgressbar(float value) => Set(MyProgress, value);
    public void SetEnemyProgressbar(float value) => Set(EnemyProgress, value);
    public void ActivateProgressbar() => Node.Child(0).IsOn = ShowNow = true;
    public void DeactivateProgressbar() => Node.Child(0).IsOn = ShowNow = false;
    public void SetWarrningAsMyBaseCaptured() => ShowWarning(isOurs: true, EnemyBaseCaptured);
    public void DeactivateWarrningMyBaseCaptured() => ShowWarning(isOurs: false, EnemyBaseCaptured);
    public void SetWarrningAsEnemyBaseCaptured() => ShowWarning(MyBaseCaptured, isTheirs: true);
    public void DeactivateWarrningEnemyBaseCapture() => ShowWarning(MyBaseCaptured, isTheirs: false);

    private void Set(Gauge gauge, float value)
    {
        gauge.Fill = value;
        var told = StatusLabel != null && MyBaseCaptured ? MyProgress : EnemyProgress;
        Percents?.Text = string.Create(CultureInfo.InvariantCulture, $"{(int)((1 - told.Fill) * 100)}%");
    }

    private void ShowWarning(bool isOurs, bool isTheirs)
    {
        MyBaseCaptured = isOurs;
        EnemyBaseCaptured = isTheirs;
        WarrningImage?.Color = isOurs ? WarrningColor : BasicColor;
        StatusLabel?.Text = isOurs ? Words.OurBaseAttacked : Words.TakingTheirBase;
    }
}
