namespace Fenwaith.Content;

/// <summary>The tile of a medal. It is grey until the player wins the medal.</summary>
internal sealed class MedalTile
{
    private const float ThreeLinesHeight = 58;

    private readonly Icon _icon;
    private readonly RoundedPanel _ring = new() { Radius = 33 };
    private readonly Label _countLabel = Labels.CreateLabel("", Theme.TitleFontSize, weight: FontWeight.SemiBold);
    private readonly Label _nameLabel;

    public MedalTile(MedalDesign medal)
    {
        _icon = new() { Shape = medal.Icon };
        _nameLabel = Labels.CreateLabel(medal.Name, Theme.SmallFontSize, weight: FontWeight.SemiBold);
        Item = new()
        {
            TypeOfMedal = medal.Type,
            MaxStepCount = medal.StepCount,
            MedalCount = _countLabel,
            SetHighlighted = SetHighlighted,
        };
        var background = new RoundedPanel { Radius = 10, Color = Color.White.Fade(0.05f) };
        var description = Layout.BuildWrappedText(
            medal.Description.Format(NumberFormatter.FormatGrouped(medal.StepCount)), Theme.TinyFontSize, Theme.MutedText,
            Alignment.Centre);
        Node = Layout.Column().Gap(5).CentreChildren().With(background).Width(1).Grow().Named(medal.Name.Name).WithChildren(
            new Node("Medal") { _ring, new Node("Sign") { _icon }.Fill(17) }.Size(66, 66),
            Layout.Text(_countLabel),
            Layout.Text(_nameLabel),
            Layout.Column(description, Layout.Space()).Width(160).Height(ThreeLinesHeight));
    }

    public Node Node { get; }

    public MedalItem Item { get; }

    private void SetHighlighted(bool isOn)
    {
        _icon.Color = isOn ? Theme.Gold : Theme.FaintText;
        _ring.Color = isOn ? Theme.Gold.Fade(0.18f) : Theme.FaintText.Fade(0.15f);
        _countLabel.Color = isOn ? Theme.TextColor : Theme.FaintText;
        _nameLabel.Color = isOn ? Theme.TextColor : Theme.MutedText;
    }
}
