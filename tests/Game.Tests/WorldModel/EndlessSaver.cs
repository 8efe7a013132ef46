using Engine.Storage;
using Game.WorldModel;
using Game.WorldModel.Formats;

namespace Game.Tests.WorldModel;

/// <summary>
/// What this project does when it is started by hand and not by the test runner: saves a room, the characters and the settings
/// again and again, and says after each time that it is done. It is there to be killed.
/// </summary>
internal static class EndlessSaver
{
    private static void Main(string[] args)
    {
        DataFolder.Open(args[0]);
        var files = new FileStorage();
        var first = Settings.GetInt("number") + 1;
        for (var number = first; number < first + 10_000; number++) // an end after all, in case nobody is left to kill it
        {
            files.GetPrimaryDataFile("Home").Write(SaveFormat.ToBytes(NewRoom(number)));
            files.GetCharacterDataFile().Write(SaveFormat.ToBytes(new CharacterData { characterToSceneMap = new() { ["Ann"] = $"{number}" } }));
            Settings.SetInt("number", number);
            Settings.Flush();
            Console.WriteLine(number);
        }
    }

    /// <summary>A room that tells in every corner which save it is of, and is now larger, now smaller.</summary>
    private static GameData NewRoom(int number) =>
        new($"{number}") { objects = [.. Enumerable.Range(0, 300 + number % 7 * 100).Select(_ => new BaseData { name = $"{number}" })] };
}
