namespace Fenwaith.Content;

/// <summary>Selects one of several parts. The selected one has a mark and brighter words.</summary>
public sealed class SingleChoice : Component
{
    private readonly List<(Label Words, Node Mark)> _parts = [];

    /// <summary>Called when the player selects another part.</summary>
    public Action<int>? Changed { get; init; }

    public int Chosen { get; private set; } = -1;

    /// <param name="mark">Visible only while the part is selected.</param>
    public Node Add(Node part, Label words, Node mark)
    {
        var place = _parts.Count;
        _parts.Add((words, mark));
        Mark(place, isChosen: false);
        return part.Clickable(() => Click(place), Frames.HoverBackground());
    }

    /// <summary>Selects a part without calling <see cref="Changed"/>.</summary>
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
