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
        Mark(place, isChosen: false);
        return part.Press(() => Click(place), Frames.Bare());
    }

    /// <summary>Shows a choice that the game has made; nobody is told.</summary>
    public void Show(int place)
    {
        Mark(Chosen, isChosen: false);
        Chosen = place;
        Mark(place, isChosen: true);
    }

    private void Mark(int place, bool isChosen)
    {
        if (_parts.ElementAtOrDefault(place) is not ({ } words, { } mark)) return;
        words.Color = isChosen ? Theme.Text : Theme.Soft;
        mark.IsOn = isChosen;
    }

    private void Click(int place)
    {
        if (place == Chosen) return;
        Show(place);
        Changed?.Invoke(place);
    }
}
