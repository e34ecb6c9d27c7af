namespace Fenwaith.Game;

/// <summary>A row with an amount and its icon. Hidden if the amount is zero.</summary>
public sealed class AmountRow : Component
{
    public required Label AmountLabel { get; init; }

    public void Show(int amount)
    {
        Node.IsOn = amount > 0;
        AmountLabel.Text = NumberFormatter.FormatGrouped(amount);
    }
}
