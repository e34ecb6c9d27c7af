namespace Fenwaith.Content;

/// <summary>Several parts of which one is chosen: it has a mark and brighter words.</summary>
public sealed class OneOf : Component
{
    private readonly List<(Label Words, Node Mark)> _parts = [];

    /// <summary>The player has chosen another one.</summary>
    public Action<int>? Changed { get; init; }

    public int Chosen { get; private set; } = -1;

    /// <param name="mark">Only seen on the chosen part.</param>
    public Node Add(Node part, Label words, Node mark)
    {
        var place = _parts.Count;
        _parts.Add((words, mark));
        (mark.IsOn, words.Color) = (false, Theme.Soft);
        return part.Press(() => Click(place), Frames.Bare());
    }

    /// <summary>Shows a choice that the game has made; nobody is told.</summary>
    public void Show(int place)
    {
        if (_parts.ElementAtOrDefault(Chosen) is ({ } old, { } mark)) (old.Color, mark.IsOn) = (Theme.Soft, false);
        Chosen = place;
        if (_parts.ElementAtOrDefault(place) is ({ } words, { } newMark)) (words.Color, newMark.IsOn) = (Theme.Text, true);
    }

    private void Click(int place)
    {
        if (place == Chosen) return;
        Show(place);
        Changed?.Invoke(place);
    }
}
