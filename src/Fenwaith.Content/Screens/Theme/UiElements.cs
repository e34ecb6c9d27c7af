namespace Fenwaith.Content;

/// <summary>Small elements that many screens share, such as prices, badges, progress bars and vehicle names.</summary>
public static class UiElements
{
    public static Node BuildIcon(VectorIcon icon, float size, Color? color = null) =>
        new Node("Sign", size: new(size, size)) { new Icon { Shape = icon, Color = color ?? Theme.TextColor } }.Size(size, size);

    public static Node BuildCoins(float size) => BuildIcon(IconSet.Coin, size, Theme.Coin);
    public static Node BuildGold(float size) => BuildIcon(IconSet.Gold, size, Theme.Gold);

    /// <summary>An amount with the icon of its currency.</summary>
    public static Node BuildMoney(int amount, bool isGold = false, int size = Theme.BodyFontSize, Color? color = null) =>
        BuildMoney(NumberFormatter.FormatGrouped(amount), isGold, size, color);

    /// <summary>A price with the icon of its currency.</summary>
    public static Node BuildPrice(int amount, bool isGold = false, int size = Theme.BodyFontSize, Color? color = null) =>
        BuildMoney(NumberFormatter.FormatPrice(amount), isGold, size, color);

    /// <summary>An amount with the icon of its currency. A component sets the text of the amount.</summary>
    public static Node BuildMoney(Label amount, bool isGold = false) => BuildMoney(Layout.Text(amount), isGold, amount.FontSize);

    private static Node BuildMoney(string amount, bool isGold, int size, Color? color) =>
        BuildMoney(Layout.BuildValue(amount, size, color), isGold, size);

    private static Node BuildMoney(Node amount, bool isGold, int size) =>
        Layout.Row().Gap(8).Named("Money").WithChildren(isGold ? BuildGold(size * 1.15f) : BuildCoins(size * 1.15f), amount);

    /// <summary>A small label with a short status, such as "owned", "in use" or "locked".</summary>
    public static Node BuildChip(Phrase text, Color color, VectorIcon? icon = null) =>
        BuildChip(Layout.Text(text, Theme.SmallFontSize, GetTextColor(color), FontWeight.SemiBold), color, icon).Named(text.Name);

    /// <summary>A small status label whose text is set by a component.</summary>
    public static Node BuildChip(Label text, Color color, VectorIcon? icon = null)
    {
        text.FontSize = Theme.SmallFontSize;
        text.Weight = FontWeight.SemiBold;
        text.Color = GetTextColor(color);
        return BuildChip(Layout.Text(text), color, icon).Named("Chip");
    }

    private static Node BuildChip(Node text, Color color, VectorIcon? icon)
    {
        var chip = Layout.Row().Gap(7).Pad(13, 0).WithPillShape(32, color.Fade(0.2f));
        if (icon != null) chip.Add(BuildIcon(icon, 16, color));
        return chip.WithChildren(text);
    }

    private static Color GetTextColor(Color color) => color.Mix(Color.White, 0.25f);

    /// <summary>A badge with a few letters, in the upper right corner of a button.</summary>
    public static Node BuildBadge(Label text, Color color) =>
        Layout.Row(Layout.Text(text)).Pad(8, 0).WithPillShape(26, color).Pin(1, 1, -9, -11).Named("Badge");

    /// <summary>A small plate with a vehicle's tier.</summary>
    public static Node BuildTier(int tier)
    {
        var view = CreateTier();
        view.Show(tier);
        return view.Node;
    }

    /// <summary>A small plate with a tier that can change.</summary>
    public static TierView CreateTier()
    {
        var view = new TierView
        {
            Text = Frames.CreateLabel("", Theme.SmallFontSize, Theme.TierText, weight: FontWeight.SemiBold),
            Background = new() { Radius = 6 },
            LeagueColors = Theme.LeagueColors,
        };
        return view.PlaceOn(new Node("Tier", size: new(38, 25)) { view.Background, view.Text }.Size(38, 25));
    }

    /// <summary>A progress bar that a component fills.</summary>
    /// <param name="nextValueBar">A second bar behind the first one. It shows the next value, for example after an upgrade.</param>
    public static Node BuildProgressBar(RoundedPanel valueBar, Color color, float height = 9, RoundedPanel? nextValueBar = null)
    {
        var radius = height / 2;
        var node = new Node("Bar", size: new(100, height)) { Frames.CreateSunkenBackground(radius) }.Height(height);
        if (nextValueBar != null)
        {
            nextValueBar.Radius = radius;
            nextValueBar.Color = Theme.SuccessColor;
            node.Add(Frames.CreateStretchedNode("Other", nextValueBar));
        }
        valueBar.Radius = radius;
        valueBar.Color = color;
        return node.WithChildren(Frames.CreateStretchedNode("Value", valueBar));
    }

    /// <summary>The outline of the selected tile.</summary>
    public static Node BuildSelectionOutline(float radius = Theme.Radius) =>
        Frames.CreateStretchedNode("Chosen", new RoundedPanel { Radius = radius, Color = Color.Clear }.WithSelectionOutline(), isOn: false);

    /// <summary>A vehicle's tier and name, in the style that all screens use.</summary>
    public static Node BuildVehicleName(Tank tank, int size = Theme.TitleFontSize)
    {
        var name = Frames.CreateLabel(tank.Name, size, weight: FontWeight.SemiBold, alignment: -1);
        name.Spacing = size / 24f;
        return Layout.Row(BuildTier(tank.Tier), Layout.Text(name)).Gap(12).Named("VehicleName");
    }

    /// <param name="isMirrored">Whether the vehicle faces left, as enemy vehicles do.</param>
    public static Node BuildVehicleImage(Tank tank, float width, float opacity = 1, bool isMirrored = false)
    {
        var image = new Image { Color = Color.White.Fade(opacity), IsEnabled = false };
        var loader = new BackgroundLoader { Path = tank.ImagePath, Show = Show };
        return new Node("Picture", scale: new(isMirrored ? -1 : 1, 1, 1)) { image, loader }.Size(width, width * 2 / 3);

        void Show(string path)
        {
            image.Picture = Library.Find<Picture>(path);
            image.IsEnabled = true;
        }
    }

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
        var keyCap = Layout.Row(keyName).Align(0).Pad(7.5f, 0).Height(23).With(background).Named("Key");
        keyCap.IsOn = !SystemUtils.IsMobilePlatform;
        return keyCap;
    }

    /// <summary>Shows the keyboard shortcut of a button on the button's lower edge.</summary>
    public static Node WithKeyCap(this Node button, string key) => button.WithChildren(BuildKeyCap(key).Pin(0.5f, 0, 0, -12));

    /// <summary>Loading indicator: three dots that light up in turn.</summary>
    public static Node BuildLoadingIndicator() =>
        Layout.Row([.. Enumerable.Range(0, 3).Select(BuildLoadingDot)]).Gap(14).Align(0).Height(65).Named("Waiting");

    private static Node BuildLoadingDot(int index)
    {
        var background = new RoundedPanel { Radius = 7.5f, Color = Theme.PrimaryColor };
        return new Node("Dot") { background, new PulsingDot { Background = background, Index = index } }.Size(15, 15);
    }
}
