namespace Fenwaith.Game;

/// <summary>Shows one stat of an item: its current value, its value after the next level, and its value at the end of the stage.</summary>
public sealed class UpgradeDescription : Component
{
    public required Label StatName { get; init; }
    public required Label BaseValue { get; init; }
    public required Label PlusValue { get; init; }
    public required Node Arrow { get; init; }
    public required Label MaxValue { get; init; }

    /// <summary>Shows the value at the end of the stage, with an arrow in front.</summary>
    public required Node StageEndNode { get; init; }
    public required RoundedPanel ActualProgressBar { get; init; }
    public required RoundedPanel nextProgressBar { get; init; }

    /// <param name="nextValue">The value after the next level. Empty if the next level doesn't change it.</param>
    /// <param name="stageEndValue">The value at the end of the stage. Empty if the stage ends with the next level.</param>
    public void Show(
        string name, string currentValue, string nextValue, float currentFraction, float nextFraction, string stageEndValue = "")
    {
        var hasNextValue = nextValue != "" && nextValue != currentValue;
        StatName.Text = name;
        BaseValue.Text = currentValue;
        PlusValue.Text = hasNextValue ? nextValue : "";
        Arrow.IsOn = PlusValue.Node.IsOn = hasNextValue;
        MaxValue.Text = stageEndValue;
        StageEndNode.IsOn = stageEndValue != "" && stageEndValue != (hasNextValue ? nextValue : currentValue);
        ActualProgressBar.FillFraction = currentFraction;
        nextProgressBar.FillFraction = hasNextValue ? nextFraction : 0;
    }
}
