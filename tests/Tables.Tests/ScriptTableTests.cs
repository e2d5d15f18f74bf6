namespace Velmora.Tests;

public class ScriptTableTests
{
    [Fact]
    public void ScriptsDefineTablesOfTheirOwn()
    {
        var lua = new Lua();
        lua.Run("""
            local store = DataTableMgr.Instance
            disposed = 0

            local function row(values)
                local row = TableBase()
                row.LuaSysTable = values
                row.LuaSerializeFun = function(self)
                    row:WriteInteger(row.id) row:WriteString(self.name) row:WriteIntegerArray(self.ways) row:WriteColor(1, 0.5, 0, 1)
                end
                row.LuaDeserializeFun = function(self)
                    row.id = row:ReadInteger()
                    self.name, self.ways, self.colour = row:ReadString(), row:ReadIntegerArray(), row:ReadColor()
                end
                row.LuaDispose = function(self) disposed = disposed + 1 end
                return row
            end

            store:RegisterConverter("winds", function(data)
                local rows = store:CreateDict()
                for id, record in pairs(store:Convert2Dict(data)) do
                    local row = row({ name = record.name, ways = TableBase.ConvertIntArray(record.ways) })
                    row.id = tonumber(id)
                    rows[row.id] = row
                end
                return rows
            end)
            store:RegisterParser("winds", function(stream)
                local rows = store:CreateDict()
                for _ = 1, TableBase.ReadVariant(stream) do
                    local row = row({})
                    row:Deserialize(stream)
                    rows[row.id] = row
                end
                return rows
            end)
            function name(id) return store:GetTableByName("winds")[id].LuaSysTable.name end
            """);

        var store = DataTableMgr.Instance;
        Log.During(() => Assert.True(store.ConvertJsonData2Table("winds",
            JsonText.Read("""{"4":{"name":"gale","ways":[1,2]},"9":{"name":"calm"}}"""))));
        var to = new TableWriter();
        Assert.True(store.WriteTable("winds", to));
        var bytes = to.Written.ToArray();
        Assert.Equal("02" + "00000004" + "0567616C65" + "020000000100000002" + "FF7F00FF" + "00000009" + "0563616C6D" + "00" + "FF7F00FF",
            Convert.ToHexString(bytes));

        Assert.True(store.ParseTable("winds", bytes, bytes.Length, 0, common: false));
        Assert.Equal("calm", lua.Call("name", 9)?[0]);
        DataTableMgr.Dispose();
        Assert.Equal(2L, lua.Get<long>("disposed"));
        Assert.True(DataTableMgr.Instance.TableRegistered("winds"));
    }

    [Fact]
    public void ScriptsRegisterTablesOfKnownRows()
    {
        new Lua().Run("""
            local store = DataTableMgr.Instance
            store:RegisterConverter("scene_alliance", SceneAllianceTable.Converter)
            store:RegisterParser("scene_alliance", SceneAllianceTable.Parser)
            """);
        var store = DataTableMgr.Instance;
        const string row = """{"SceneID":5,"DungeonID":7,"BaseRewardList":[],"KillRewardList":[],"HurtRewardList":[],"CoolingTime":60,"TargetBuffList":[],"DungeonDesc":[],"NextOpenSceneId":6}""";
        Assert.True(store.ConvertJsonData2Table("scene_alliance", JsonText.Read($$"""{"1":{{row}}}""")));
        var to = new TableWriter();
        Assert.True(store.WriteTable("scene_alliance", to));
        Assert.True(store.ParseTable("scene_alliance", to.Written.ToArray(), to.Written.Length, 0, common: false));
        Assert.Equal((60, 6), (store.GetSceneAllianceTable(5, 7)!.CoolingTime, store.GetSceneAllianceTable(5, 7)!.OpenHonorSceneID));
        DataTableMgr.Dispose();
    }
}
