namespace Fenwaith.Game;

/// <summary>Shows one stat of an item: its current value, its value at the offered level, and its value at the end of the stage.</summary>
public class StatRow : Component
{
    public required Label StatName { get; init; }
    public required Label CurrentValue { get; init; }
    public required Label NextValue { get; init; }
    public required Node Arrow { get; init; }
    public required Label StageEndValue { get; init; }
    public required Node StageEndNode { get; init; }
    public required RoundedPanel CurrentBar { get; init; }
    public required RoundedPanel NextBar { get; init; }

    /// <param name="nextValue">The value at the offered level. Hidden if it's the same as the current one.</param>
    /// <param name="stageEndValue">The value at the end of the stage. Empty if the stage ends with the offered level.</param>
    public void Show(
        string name, string currentValue, string nextValue, float currentFraction, float nextFraction, string stageEndValue = "")
    {
        var hasNextValue = nextValue != "" && nextValue != currentValue;
        StatName.Text = name;
        CurrentValue.Text = currentValue;
        CurrentBar.FillFraction = currentFraction;
        NextValue.Text = hasNextValue ? nextValue : "";
        NextBar.FillFraction = hasNextValue ? nextFraction : 0;
        Arrow.IsOn = NextValue.Node.IsOn = hasNextValue;
        var lastShownValue = hasNextValue ? nextValue : currentValue;
        StageEndValue.Text = stageEndValue;
        StageEndNode.IsOn = stageEndValue != "" && stageEndValue != lastShownValue;
    }
}
