namespace Fenwaith.Content;

/// <summary>Small elements that many screens share, such as prices, badges, progress bars and vehicle names.</summary>
public static class Parts
{
    public static Node Icon(VectorIcon sketch, float size, Color? color = null) =>
        new Node("Sign", size: new(size, size)) { new Icon { Shape = sketch, Color = color ?? Theme.Text } }.Size(size, size);

    public static Node Coin(float size) => Icon(IconSet.Coin, size, Theme.Coin);
    public static Node Gold(float size) => Icon(IconSet.Gold, size, Theme.Gold);

    /// <summary>An amount with the icon of its currency.</summary>
    public static Node Money(int amount, bool isGold = false, int size = Theme.Body, Color? color = null) =>
        Money(NumberFormatter.FormatGrouped(amount), isGold, size, color);

    /// <summary>A price with the icon of its currency.</summary>
    public static Node Price(int amount, bool isGold = false, int size = Theme.Body, Color? color = null) =>
        Money(StringUtils.ToMoney(amount), isGold, size, color);

    /// <summary>An amount with the icon of its currency. A component sets the text of the amount.</summary>
    public static Node Money(out Label amount, bool isGold = false, int size = Theme.Body) =>
        Money(Kit.Text(out amount, size, weight: FontWeight.SemiBold), isGold, size);

    private static Node Money(string amount, bool isGold, int size, Color? color) => Money(Kit.Value(amount, size, color), isGold, size);

    private static Node Money(Node amount, bool isGold, int size) =>
        Kit.Row().Gap(8).Named("Money").And(isGold ? Gold(size * 1.15f) : Coin(size * 1.15f), amount);

    /// <summary>A small label with a short status, such as "owned", "in use" or "locked".</summary>
    public static Node Chip(Phrase words, Color color, VectorIcon? sign = null) =>
        Chip(Kit.Text(words, Theme.Small, GetTextColor(color), FontWeight.SemiBold), color, sign).Named(words.Name);

    /// <summary>A small status label whose text is set by a component.</summary>
    public static Node Chip(out Label words, Color color, VectorIcon? sign = null) =>
        Chip(Kit.Text(out words, Theme.Small, GetTextColor(color), weight: FontWeight.SemiBold), color, sign).Named("Chip");

    private static Node Chip(Node text, Color color, VectorIcon? sign)
    {
        var chip = Kit.Row().Gap(7).Pad(13, 0).Pill(32, color.Fade(0.2f));
        if (sign != null) chip.Add(Icon(sign, 16, color));
        return chip.And(text);
    }

    private static Color GetTextColor(Color color) => color.Mix(Color.White, 0.25f);

    /// <summary>A badge with a few letters, in the upper right corner of a button.</summary>
    public static Node Badge(Label text, Color color) =>
        Kit.Row(Kit.Text(text)).Pad(8, 0).Pill(26, color).Pin(1, 1, -9, -11).Named("Badge");

    /// <summary>A small plate with a vehicle's tier.</summary>
    public static Node Tier(int tier)
    {
        var plate = Tier(out var view);
        view.Show(tier);
        return plate;
    }

    /// <summary>A small plate with a tier that can change.</summary>
    public static Node Tier(out TierView view)
    {
        var text = Frames.Text("", Theme.Small, Theme.OnTier, weight: FontWeight.SemiBold);
        view = new() { Text = text, Plate = new() { Radius = 6 }, LeagueColors = Theme.Leagues };
        return new Node("Tier", size: new(38, 25)) { view.Plate, text, view }.Size(38, 25);
    }

    /// <summary>A progress bar that a component fills.</summary>
    /// <param name="behind">A second bar behind the first one. It shows the next value, for example after an upgrade.</param>
    public static Node Bar(RoundBox value, Color color, float height = 9, RoundBox? behind = null)
    {
        var radius = height / 2;
        var bar = new Node("Bar", size: new(100, height)) { Frames.Well(radius) }.Height(height);
        if (behind != null)
        {
            behind.Radius = radius;
            behind.Color = Theme.Good;
            bar.Add(Frames.Stretched("Other", behind));
        }
        value.Radius = radius;
        value.Color = color;
        return bar.And(Frames.Stretched("Value", value));
    }

    /// <summary>The outline of the selected tile.</summary>
    public static Node Chosen(float radius = Theme.Radius) =>
        Frames.Stretched("Chosen", new RoundBox { Radius = radius, Color = Color.Clear }.Outlined(), on: false);

    /// <summary>A vehicle's tier and name, in the style that all screens use.</summary>
    public static Node VehicleName(Tank tank, int size = Theme.Title)
    {
        var name = Frames.Text(tank.Name, size, weight: FontWeight.SemiBold, side: -1);
        name.Spacing = size / 24f;
        return Kit.Row(Tier(tank.Tier), Kit.Text(name)).Gap(12).Named("VehicleName");
    }

    /// <param name="isMirrored">Whether the vehicle faces left, as enemy vehicles do.</param>
    public static Node VehiclePicture(Tank tank, float width, float opacity = 1, bool isMirrored = false)
    {
        var picture = new Image { Color = Color.White.Fade(opacity), IsEnabled = false };
        var comes = new BackgroundLoader { Path = tank.PicturePath, Show = Show };
        return new Node("Picture", scale: new(isMirrored ? -1 : 1, 1, 1)) { picture, comes }.Size(width, width * 2 / 3);

        void Show(string path)
        {
            picture.Picture = Library.Find<Picture>(path);
            picture.IsEnabled = true;
        }
    }

    /// <summary>The keyboard shortcut of a button, drawn as a small key cap. It is hidden on mobile devices.</summary>
    public static Node Key(string key)
    {
        var ground = new RoundBox
        {
            Color = 0x2B3548,
            Bottom = 0x1A2231,
            Radius = 6,
            BorderColor = Color.White.Fade(0.22f),
            LineBottom = Color.White.Fade(0.06f),
        };
        var letters = Kit.Value(key, Theme.Tiny, Theme.Soft, FontWeight.Medium);
        var cap = Kit.Row(letters).Align(0).Pad(7.5f, 0).Height(23).With(ground).Named("Key");
        cap.IsOn = !SystemUtils.IsMobilePlatform;
        return cap;
    }

    /// <summary>Shows the keyboard shortcut of a button on the button's lower edge.</summary>
    public static Node WithKey(this Node pressed, string key) => pressed.And(Key(key).Pin(0.5f, 0, 0, -12));

    /// <summary>Loading indicator: three dots that light up in turn.</summary>
    public static Node Waiting() =>
        Kit.Row([.. Enumerable.Range(0, 3).Select(BuildLoadingDot)]).Gap(14).Align(0).Height(65).Named("Waiting");

    private static Node BuildLoadingDot(int place)
    {
        var plate = new RoundBox { Radius = 7.5f, Color = Theme.Action };
        return new Node("Dot") { plate, new PulsingDot { Plate = plate, Index = place } }.Size(15, 15);
    }
}
