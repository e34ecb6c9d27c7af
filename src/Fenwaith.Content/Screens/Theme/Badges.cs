namespace Fenwaith.Content;

/// <summary>Creates small labels with a background: status chips, badges on buttons and key caps.</summary>
public static class Badges
{
    /// <summary>A small label with a short status, such as "owned", "in use" or "locked".</summary>
    public static Node BuildChip(Phrase text, Color color, VectorIcon? icon = null) =>
        BuildChip(Layout.Text(text, Theme.SmallFontSize, GetTextColor(color), FontWeight.SemiBold), color, icon).Named(text.Name);

    public static Node BuildChip(Label text, Color color, VectorIcon? icon = null)
    {
        text.FontSize = Theme.SmallFontSize;
        text.Weight = FontWeight.SemiBold;
        text.Color = GetTextColor(color);
        return BuildChip(Layout.Text(text), color, icon).Named("Chip");
    }

    private static Node BuildChip(Node text, Color color, VectorIcon? icon)
    {
        var chip = Layout.Row().Gap(7).Pad(13, 0).WithPillShape(height: 32, color.Fade(0.2f));
        if (icon != null) chip.Add(Icons.BuildIcon(icon, 16, color));
        return chip.WithChildren(text);
    }

    private static Color GetTextColor(Color color) => color.Mix(Color.White, 0.25f);

    /// <summary>A badge with a few letters, in the upper right corner of a button.</summary>
    public static Node BuildBadge(Label text, Color color) =>
        Layout.Row(Layout.Text(text)).Pad(8, 0).WithPillShape(height: 26, color).Pin(PinPoint.TopRight, -9, -11).Named("Badge");

    /// <summary>The keyboard shortcut of a button, drawn as a small key cap. It is hidden on mobile devices.</summary>
    public static Node BuildKeyCap(string key)
    {
        var background = new RoundedPanel
        {
            Color = 0x2B3548,
            BottomColor = 0x1A2231,
            Radius = 6,
            BorderColor = Color.White.Fade(0.22f),
            BorderBottomColor = Color.White.Fade(0.06f),
        };
        var keyName = Layout.BuildValue(key, Theme.TinyFontSize, Theme.MutedText, FontWeight.Medium);
        var keyCap = Layout.Row(keyName).Align(Alignment.Centre).Pad(7.5f, 0).Height(23).With(background).Named("Key");
        keyCap.IsOn = !SystemUtils.IsMobilePlatform;
        return keyCap;
    }

    /// <summary>Shows the keyboard shortcut of a button on the button's lower edge.</summary>
    public static Node WithKeyCap(this Node button, string key) => button.WithChildren(BuildKeyCap(key).Pin(PinPoint.Bottom, insetY: -12));
}
