namespace Fenwaith.Game;

/// <summary>A text field that can show an error message about the entered text.</summary>
public interface IEntryField
{
    TextEntry Entry { get; }
    void Refuse(string reason);

    /// <summary>Removes the error message.</summary>
    void Accept();
}
