namespace Fenwaith.Game;

/// <summary>A text field that can show an error message about the entered text.</summary>
public interface IEntryField
{
    TextEntry Entry { get; }
    void ShowError(string reason);
    void ClearError();
}
