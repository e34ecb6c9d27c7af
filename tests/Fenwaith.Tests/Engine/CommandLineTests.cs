namespace Fenwaith.Tests;

public sealed class CommandLineTests
{
    private static readonly CommandOption[] _knownOptions =
    [
        new("size", "WxH", ""),
        new("seed", "N", ""),
        new("touch", ValuePlaceholder: null, ""),
        new("server", "HOST:PORT", ""),
        new("map", "NAME", ""),
    ];

    [Theory]
    [InlineData("10101 --size 1280x720 more --touch --server host:5055 --map high-moor", "")]
    [InlineData("--sise 1280x720", "--sise")]
    [InlineData("--size", "needs WxH")]
    [InlineData("--size --touch", "needs WxH")]
    [InlineData("--size 1280", "a size such as")]
    [InlineData("--size=1280x0", "a size such as")]
    [InlineData("--map Moor", "no map \"Moor\"")]
    [InlineData("--seed -5", "a whole number")]
    [InlineData("--server host", "a host and a port")]
    [InlineData("--server :5055", "a host and a port")]
    [InlineData("--server host:70000", "a host and a port")]
    public void Invalid_command_line_is_explained_to_the_user(string arguments, string expectedError)
    {
        var commandLine = CommandLine.Parse(arguments.Split(' '), _knownOptions);
        _ = (commandLine.GetSize("size"), commandLine.GetInteger("seed"), commandLine.GetAddress("server"));
        var mapName = commandLine.GetChoice("map", ["High Moor", "Low Moor"], static name => [name]);
        if (expectedError != "") Assert.Contains(expectedError, commandLine.ErrorMessage);
        else
        {
            Assert.Equal("", commandLine.ErrorMessage);
            Assert.Equal(["10101", "more"], commandLine.Arguments);
            Assert.Equal((1280, 720), commandLine.GetSize("size"));
            Assert.Equal(("host", 5055), commandLine.GetAddress("server"));
            Assert.Equal("High Moor", mapName);
            Assert.True(commandLine.HasOption("touch"));
        }
    }
}
