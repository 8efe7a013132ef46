/*
 * Gives SaveFormat files that are damaged, lie about their lengths, are nested too deeply or hold
 * numbers that are too large, and checks that it refuses them with a
 * MessagePackSerializationException and without using much memory. The first test makes rooms with
 * CreateRoom and spoils them with Damage, both fed by one random generator per file. The others
 * write their bytes by hand or search a saved file for the places to change. The last one also
 * asks SavedRoomCounter, which must give the same verdict as the game.
 */
using System.Buffers.Binary;
using System.Numerics;
using Backend;
using Engine.Drawing;
using Game.WorldModel.Formats;
using MessagePack;
using static Game.Tests.Formats.Notation;

namespace Game.Tests.Formats;

public sealed class DamagedFilesTests
{
    /// <summary>Makes a room with all data that can be nested, so that damage can strike anywhere.</summary>
    private static GameData CreateRoom(Random random)
    {
        // Each level passes on a depth one lower, and at depth 0 there are no children, so the
        // recursion ends. A room starts at 4 and is therefore at most five items deep.
        BaseData CreateItem(int depth)
        {
            List<BaseData> CreateItems() => [.. Enumerable.Range(0, depth == 0 ? 0 : random.Next(4)).Select(_ => CreateItem(depth - 1))];
            var item = new BaseData
            {
                name = $"Thing{random.Next(300)}", x = random.NextSingle(), y = random.Next(-5, 5),
                refData = new RefData { id = "k3x0q9m2v7b1z8w4" }
            };
            // The dice give 0 to 5, but 5 has no case, so about one item in six holds nothing
            // further.
            switch (random.Next(6))
            {
                case 0:
                    item.containerData = new ContainerData(CreateItems());
                    break;
                case 1:
                    item.doorData = new DoorData { containerData = new ContainerData(CreateItems()), randomItemContainerData = new() };
                    break;
                case 2:
                    item.snapPointData = new SnapPointData
                    {
                        snapPointMap = new() { ["Top"] = new() { snappablesData = CreateItems() } }
                    };
                    break;
                case 3:
                    item.generatorData = new GeneratorData { numLeft = (uint)random.Next() };
                    break;
                case 4:
                    // The ä takes two bytes in UTF-8, so damage can also cut a letter in half.
                    item.diyObjectData = new DIYObjectData { type = 3, name = "Bär#7f" };
                    break;
            }
            return item;
        }
        return new GameData("1")
        {
            objects = [.. Enumerable.Range(0, 8).Select(_ => CreateItem(4))],
            diyBgSaveData = new() { bgColorInHexMap = new() { ["Wall"] = "FF8040" } }
        };
    }

    /// <summary>
    /// Makes one to three changes to a copy. The loop ends early when nothing is left, because
    /// there would be no byte to change at any position.
    /// </summary>
    private static byte[] Damage(byte[] file, Random random)
    {
        var damaged = file.ToList();
        for (var changes = random.Next(1, 4); changes > 0 && damaged.Count > 0; changes--)
        {
            var position = random.Next(damaged.Count);
            switch (random.Next(6))
            {
                case 0:
                    damaged.RemoveRange(position, damaged.Count - position);
                    break;
                case 1:
                    damaged[position] = (byte)random.Next(256);
                    break;
                // Flips a single bit, so the byte is sure to differ, while the case above may draw
                // the value that is there already.
                case 2:
                    damaged[position] ^= (byte)(1 << random.Next(8));
                    break;
                case 3:
                    damaged.RemoveRange(position, Math.Min(random.Next(1, 40), damaged.Count - position));
                    break;
                // Copies a third of the file from a start in its first half, which always fits: of
                // 100 bytes, the start is at most 49 and the length 33.
                case 4:
                    damaged.InsertRange(position, damaged.GetRange(random.Next(damaged.Count / 2), damaged.Count / 3));
                    break;
                // Inserts the header of a long list or map. After DD or DF, the next four bytes
                // announce 2,147,483,647 entries; after DC or DE, only two of them count and
                // announce 32,767.
                case 5:
                    damaged.InsertRange(position, [(byte)random.Next(0xDC, 0xE0), 0x7F, 0xFF, 0xFF, 0xFF]);
                    break;
            }
        }
        return [.. damaged];
    }

    [Fact]
    public void Reading_a_damaged_save_file_succeeds_or_throws_a_serialisation_exception()
    {
        var files = RandomGames.IsLong ? 100_000 : 3_000;
        var refused = 0;
        for (var number = 0; number < files; number++)
        {
            // The file's number is the seed for both the room and the damage, so the number in a
            // failure message is enough to make the same file again.
            var random = new Random(number);
            var file = Damage(SaveFormat.ToBytes(CreateRoom(random)), random);
            try
            {
                // A file that can be read must also be fit to be saved again, or the next save would fail.
                var again = SaveFormat.ToBytes(SaveFormat.FromBytes<GameData>(file));
                // The damaged file itself may be written differently, since reading can drop or
                // replace values. Only from the first rewriting on must the bytes stay the same.
                Assert.Equal(again, SaveFormat.ToBytes(SaveFormat.FromBytes<GameData>(again)));
            }
            catch (MessagePackSerializationException)
            {
                refused++;
            }
            catch (Exception failure)
            {
                // Also catches a failed comparison from the block above, so that it is reported
                // with the number of its file.
                Assert.Fail($"File {number}: {failure}");
            }
        }
        Assert.InRange(refused, files / 20, files - files / 20); // otherwise the damage was too small or too great to test anything
    }

    /// <summary>
    /// The last text announces 2,147,483,647 entries in the first map of the wall data, though only
    /// one follows.
    /// </summary>
    [Theory]
    [InlineData("94 DD 3FFFFFFF 90")] // announces a billion items
    [InlineData("92 90 DB 7FFFFFFF 'x'")] // announces a version text of 2 GB
    [InlineData("94 90 C0 96 DF 7FFFFFFF A1'a' A1'b'")]
    public void A_file_with_excessive_lengths_is_rejected_before_memory_is_allocated(string notation)
    {
        var file = Bytes(notation);
        SaveFormat.ToBytes(new GameData()); // allocates what is only needed once

        // Counts what this thread has allocated so far, so neither tests on other threads nor a
        // garbage collection can falsify the difference.
        var before = GC.GetAllocatedBytesForCurrentThread();
        Assert.Throws<MessagePackSerializationException>(() => SaveFormat.FromBytes<GameData>(file));

        Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 0, 200_000);
    }

    [Fact]
    public void Nested_lists_with_false_lengths_cannot_exhaust_the_memory()
    {
        // Each container claims to hold as many items as there are bytes left.
        const int size = 200_000;
        // Each round adds one more nested item of 14 bytes, whose list claims 0x2F000 = 192,512
        // items. With 286 levels, making room for all lists in advance would take about 440 MB for
        // the references alone.
        var file = new List<byte>(Bytes("94 91"));
        while (file.Count < 4_000) file.AddRange(Bytes("9B C0 00 00 C0 C0 C0 C0 91 DD 0002F000"));
        // These zeros make every claimed length possible: about 196,000 bytes follow the last
        // header, so comparing a length with the rest of the file isn't enough to refuse it.
        file.AddRange(new byte[size - file.Count]);

        var before = GC.GetAllocatedBytesForCurrentThread();
        Assert.Throws<MessagePackSerializationException>(() => SaveFormat.FromBytes<GameData>([.. file]));

        Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 0, 10 * size);
    }

    [Fact]
    public void A_stack_of_150_items_can_be_saved_but_excessive_nesting_is_rejected()
    {
        static GameData Tower(int height)
        {
            var top = new BaseData { name = "Top" };
            // Starts at 1 because the top item counts as well, so the tower has exactly as many
            // items as its height says.
            for (var number = 1; number < height; number++)
                top = new BaseData { snapPointData = new() { snapPointMap = new() { ["Lid"] = new() { snappablesData = [top] } } } };
            return new GameData { objects = [top] };
        }

        Assert.Equal(SaveFormat.ToBytes(Tower(150)), SaveFormat.ToBytes(SaveFormat.FromBytes<GameData>(SaveFormat.ToBytes(Tower(150)))));
        Assert.Throws<MessagePackSerializationException>(() => SaveFormat.ToBytes(Tower(10_000)));

        // One level is an item whose container holds the next item. A reader that followed all
        // 100,000 would overflow the stack, which no test can catch.
        byte[] levels = [.. Enumerable.Repeat(Bytes("9B C0 00 00 C0 C0 C0 C0 91 91"), 100_000).SelectMany(level => level)];
        Assert.Throws<MessagePackSerializationException>(() => SaveFormat.FromBytes<GameData>([0x94, 0x91, .. levels]));
        // Here the levels stand in a fifth field, which GameData doesn't have. The limit must hold
        // for data that is merely skipped, too.
        Assert.Throws<MessagePackSerializationException>(() => SaveFormat.FromBytes<GameData>([0x95, 0xC0, 0xC0, 0xC0, 0xC0, .. levels]));
    }

    /// <summary>The gallery checks rooms with code of its own, and other players' games must be able to read whatever it accepts.</summary>
    [Theory]
    [InlineData(SaveFields.MaxNumber, true)]
    [InlineData(1e38f, false)]
    public void The_gallery_and_the_game_reject_scenes_with_numbers_beyond_the_limit(float number, bool isRoom)
    {
        // A number that occurs nowhere else in the file, so that its bytes show where each float
        // is stored.
        const float mark = 1234.5f;
        var file = SaveFormat.ToBytes(new GameData
        {
            objects =
            [
                new BaseData
                {
                    x = mark, y = mark, diyObjectData = new DIYObjectData { rotation = mark, xScale = mark, yScale = mark, z = mark }
                }
            ],
            diyBgSaveData = new()
            {
                diyBgPositionMap = new() { ["Wall"] = new Vector3(mark) }, diyBgScaleMap = new() { ["Wall"] = new Vector3(mark) },
                bgColorMap = new() { ["Wall"] = new Color(mark, mark, mark, mark) }, bgSliderValueMap = new() { ["Wall"] = mark },
            },
        });
        var marks = Enumerable.Range(0, file.Length - sizeof(float) + 1)
            .Where(at => BinaryPrimitives.ReadSingleBigEndian(file.AsSpan(at)) == mark).ToList();
        // Two coordinates, four numbers of the object, three each for position and scale, four for
        // the colour and one for the slider make 17. Another count means that a number is no
        // longer saved or was not found.
        Assert.Equal(17, marks.Count);
        foreach (var at in marks)
        {
            // Changes one number in a fresh copy each time, so a missing check on a single field
            // can't hide behind the others.
            byte[] changed = [.. file];
            BinaryPrimitives.WriteSingleBigEndian(changed.AsSpan(at), number);
            Assert.Equal(isRoom ? 1 : null, SavedRoomCounter.CountItems(changed));
            Assert.Equal(isRoom, Record.Exception(() => SaveFormat.FromBytes<GameData>(changed)) is null);
        }
    }
}
