namespace Fenwaith.Game;

/// <summary>Shows how far the bases are captured. The first child of its node holds everything visible.</summary>
public sealed class BaseProgressbar : Component
{
    private static readonly Color WarrningColor = new(1, 0, 0);

    private Color BasicColor;
    private bool MyBaseCaptured, EnemyBaseCaptured;

    /// <summary>What is left of the player's own base: full while nobody is capturing it.</summary>
    public required Gauge MyProgress { get; init; }
    public required Gauge EnemyProgress { get; init; }

    /// <summary>The captured percentage of the base that <see cref="StatusLabel"/> is about.</summary>
    public Label? Percents { get; init; }

    /// <summary>Turns red while the player's own base is being captured.</summary>
    public Widget? WarrningImage { get; init; }

    /// <summary>Says whose base is being captured. The player's own one takes precedence.</summary>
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
