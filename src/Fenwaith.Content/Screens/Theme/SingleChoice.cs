namespace Fenwaith.Content;

/// <summary>Lets the player select one of several options. The selected option has a mark and brighter text.</summary>
public sealed class SingleChoice : Component
{
    private readonly List<(Label Label, Node SelectionMark)> _options = [];

    public Action<int>? Changed { get; init; }

    public int SelectedIndex { get; private set; } = -1;

    /// <param name="selectionMark">A node that is visible only while the option is selected.</param>
    public Node AddOption(Node option, Label label, Node selectionMark)
    {
        var index = _options.Count;
        _options.Add((label, selectionMark));
        ShowSelected(index, isSelected: false);
        return option.MakeClickable(() => SelectOption(index), Frames.CreateHoverBackground());
    }

    /// <summary>Selects an option without calling <see cref="Changed"/>.</summary>
    public void Show(int index)
    {
        ShowSelected(SelectedIndex, isSelected: false);
        SelectedIndex = index;
        ShowSelected(index, isSelected: true);
    }

    private void ShowSelected(int index, bool isSelected)
    {
        if (_options.ElementAtOrDefault(index) is not ({ } label, { } selectionMark)) return;
        label.Color = isSelected ? Theme.TextColor : Theme.MutedText;
        selectionMark.IsOn = isSelected;
    }

    private void SelectOption(int index)
    {
        if (index == SelectedIndex) return;
        Show(index);
        Changed?.Invoke(index);
    }
}
