using System.Numerics;
using Backend.Records;
using Engine.Content;
using Engine.Drawing;
using Engine.Objects;
using Game.GalleryClient;
using Game.Places.Saving;
using Game.UserScenes;
using Game.WorldModel.Formats;

namespace Game.Gallery.Requests;

/// <summary>A furnished room that a new gallery contains.</summary>
public sealed class InitialScene
{
    private const string NoPack = "Home"; // for a scene that names none, the game downloads all packs that old scenes may need

    [Setup] private string name = "";
    [Setup] private string room = ""; // a file in content/rooms
    [Setup] private string wall = "";
    [Setup] private string floor = "";
    [Setup] private List<Picture> pictures = [];

    /// <summary>Reads the room, and returns a function that creates the upload on any thread.</summary>
    internal Func<SceneUpload> Pack()
    {
        var data = RoomPacker.Pack(Room.Read(room) ?? throw new InvalidOperationException($"There is no room \"{room}\" in content/rooms"));
        data.diyBgSaveData = new DiyBgSaveData
        {
            bgReskinnerMap = new() { [BGPicker.WALL_SECTION] = wall, [BGPicker.FLOOR_SECTION] = floor },
            diyBgPositionMap = new Dictionary<string, Vector3>(), diyBgScaleMap = [],
            bgColorMap = [], bgColorInHexMap = [], bgSliderValueMap = [],
        };
        return () => new SceneUpload
        {
            user_id = "1", type = nameof(OnlineGalleryGenerator.ObjectType.Scene), display_name = DIYSceneCoordinator.GetSaveName(name),
            operation_type = nameof(ObjectDataToUpload.ObjectUploadingState.insert),
            game_data = BinaryConverter.ConvertBinaryToString(GameSerializer.GameDataToBytes(data)),
            display_image = pictures.ConvertAll(BinaryConverter.ConvertTextureToBase64), dependency_list = [NoPack],
        };
    }
}
