namespace Fenwaith.Content;

/// <summary>Shows amounts of coins and gold, each with the icon of its currency.</summary>
public static class Prices
{
    public static Node BuildCoinIcon(float size) => Icons.BuildIcon(IconSet.Coin, size, Theme.Coin);
    public static Node BuildGoldIcon(float size) => Icons.BuildIcon(IconSet.Gold, size, Theme.Gold);

    public static Node BuildMoney(int amount, bool isGold = false, int size = Theme.BodyFontSize, Color? color = null) =>
        BuildMoney(NumberFormatter.FormatGrouped(amount), isGold, size, color);

    public static Node BuildPrice(int amount, bool isGold = false, int size = Theme.BodyFontSize, Color? color = null) =>
        BuildMoney(NumberFormatter.FormatPrice(amount), isGold, size, color);

    /// <summary>An amount with the icon of its currency. A component sets the text of the amount.</summary>
    public static Node BuildMoney(Label amount, bool isGold = false) => BuildMoney(Layout.Text(amount), isGold, amount.FontSize);

    private static Node BuildMoney(string amount, bool isGold, int size, Color? color) =>
        BuildMoney(Layout.BuildValue(amount, size, color), isGold, size);

    private static Node BuildMoney(Node amount, bool isGold, int size) =>
        Layout.Row().Gap(8).Named("Money").WithChildren(isGold ? BuildGoldIcon(size * 1.15f) : BuildCoinIcon(size * 1.15f), amount);
}
