namespace Fenwaith.Content;

/// <summary>Lets the player select one of several options. The selected option has a mark and brighter text.</summary>
public sealed class SingleChoice : Component
{
    private readonly List<(Label Words, Node Mark)> _parts = [];

    /// <summary>Called when the player selects another option.</summary>
    public Action<int>? Changed { get; init; }

    public int Chosen { get; private set; } = -1;

    /// <param name="mark">A node that is visible only while the option is selected.</param>
    public Node AddOption(Node part, Label words, Node mark)
    {
        var place = _parts.Count;
        _parts.Add((words, mark));
        Mark(place, isChosen: false);
        return part.Clickable(() => Select(place), Frames.HoverBackground());
    }

    /// <summary>Selects an option without calling <see cref="Changed"/>.</summary>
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

    private void Select(int place)
    {
        if (place == Chosen) return;
        Show(place);
        Changed?.Invoke(place);
    }
}
